/*
 * Draws the update part of the settings: useAppUpdate supplies the wording and the action,
 * hasNewer turns the ghost button solid, and a problem takes the place of the note, in the error
 * style.
 */
import { useTranslation } from 'react-i18next';
import { Text } from 'react-native';
import { useAppUpdate } from '@/data/settings/appUpdate';
import { TvButton } from '@/tv/ui/TvButton';
import { PaneSection, paneStyles } from './Pane';

export function UpdateSection() {
  const { t } = useTranslation();
  const { hasNewer, label, note, problemKey, act } = useAppUpdate();
  return (
    <PaneSection title={t('settings.updateTitle')}>
      <TvButton kind={hasNewer ? 'solid' : 'ghost'} label={label} onSelect={act} />
      <Text style={problemKey ? paneStyles.error : paneStyles.info}>{problemKey ? t(problemKey) : note}</Text>
    </PaneSection>
  );
}
