import { useTranslation } from 'react-i18next';
import { Text } from 'react-native';
import { PaneSection, paneStyles } from './Pane';

type GuestNoteProps = { title: string; isSignedIn: boolean };

/** In place of settings that belong to an account: somebody has to sign in, or they are on their way. */
export function GuestNote({ title, isSignedIn }: GuestNoteProps) {
  const { t } = useTranslation();
  return (
    <PaneSection title={title}>
      <Text style={paneStyles.info}>{t(isSignedIn ? 'common.loading' : 'settings.preferencesGuest')}</Text>
    </PaneSection>
  );
}
