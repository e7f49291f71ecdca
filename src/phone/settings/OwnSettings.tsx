/*
 * Guards account settings for the pages that wrap their content in it, choosing between the
 * content, a sign-in row, a problem with retry, and a loading state.
 */
import type { ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import type { usePreferencesEditor } from '@/data/settings/usePreferencesEditor';
import { SignInRow } from '@/phone/account/SignInRow';
import { Loading, Problem } from '@/phone/ui/CardStates';
import { Section } from '@/phone/ui/Section';

type OwnSettingsProps = {
  title?: string;
  editor: Pick<ReturnType<typeof usePreferencesEditor>, 'isSignedIn' | 'isReady' | 'problemKey' | 'retry'>;
  children: ReactNode;
};

/** Settings that belong to an account. Until they are there, it says what is missing. */
export function OwnSettings({ title, editor, children }: OwnSettingsProps) {
  const { t } = useTranslation();
  const { isSignedIn, isReady, problemKey, retry } = editor;
  // Readiness wins over a problemKey, so ready settings stay on screen even if one is set. Callers
  // build the children before this check runs, so their markup has to cope with data that isn't
  // there yet.
  if (isReady) return children;
  return (
    <Section title={title}>
      {!isSignedIn ? (
        <SignInRow title={t('settings.preferencesGuest')} />
      ) : problemKey ? (
        <Problem problemKey={problemKey} onRetry={retry} />
      ) : (
        <Loading />
      )}
    </Section>
  );
}
