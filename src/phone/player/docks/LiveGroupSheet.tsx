import { useTranslation } from 'react-i18next';
import { chooseGroup, showGroup, usePageState } from '@/phone/player/pageState';
import { ChoiceSheet } from '@/phone/ui/ChoiceSheet';
import { useGroups } from './useGroups';

/** Which channels stand below the picture. What zapping goes through stays as it is. */
export function LiveGroupSheet() {
  const { t } = useTranslation();
  const isOpen = usePageState((state) => state.isChoosingGroup);
  const { groups, open } = useGroups(usePageState((state) => state.groupId));
  return (
    <ChoiceSheet
      isOpen={isOpen}
      title={t('m.player.groups')}
      choices={groups}
      selectedId={open.id}
      onChoose={showGroup}
      onClose={() => chooseGroup(false)}
    />
  );
}
