import { useTranslation } from 'react-i18next';
import { chooseGroup, showGroup, usePageState } from '@/phone/player/pageState';
import { ChoiceSheet } from '@/phone/ui/ChoiceSheet';
import { ALL, useGroups } from './useGroups';

/** Which channels stand below the picture. What zapping goes through stays as it is. */
export function LiveGroupSheet() {
  const { t } = useTranslation();
  const isOpen = usePageState((state) => state.isChoosingGroup);
  const groupId = usePageState((state) => state.groupId);
  return (
    <ChoiceSheet
      isOpen={isOpen}
      title={t('m.player.groups')}
      choices={useGroups()}
      selectedId={groupId ?? ALL}
      onChoose={(id) => showGroup(id === ALL ? null : id)}
      onClose={() => chooseGroup(false)}
    />
  );
}
