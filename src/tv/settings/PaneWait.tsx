import { useTranslation } from 'react-i18next';
import { Text } from 'react-native';
import { TvButton } from '@/tv/ui/TvButton';
import { PaneSection, paneStyles } from './Pane';

type Answer = {
  /** Why there is none, as a text key. */
  problemKey: string | null;
  retry: () => unknown;
};

/** In a card, in place of what is on its way or couldn't be had. */
export function PaneWait({ of: { problemKey, retry } }: { of: Answer }) {
  const { t } = useTranslation();
  if (!problemKey) return <Text style={paneStyles.info}>{t('common.loading')}</Text>;
  return (
    <>
      <Text style={paneStyles.error}>{t(problemKey)}</Text>
      <TvButton kind="ghost" size="compact" label={t('common.retry')} onSelect={() => void retry()} />
    </>
  );
}

type OwnSettingsWaitProps = { title: string; of: Answer & { isSignedIn: boolean } };

/** In place of settings that belong to an account, until somebody has signed in and they are there. */
export function OwnSettingsWait({ title, of }: OwnSettingsWaitProps) {
  const { t } = useTranslation();
  return (
    <PaneSection title={title}>
      {of.isSignedIn ? (
        <PaneWait of={of} />
      ) : (
        <Text style={paneStyles.info}>{t('settings.preferencesGuest')}</Text>
      )}
    </PaneSection>
  );
}
