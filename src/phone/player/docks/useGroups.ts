import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { useAdultVisible } from '@/data/adult';
import { useHiddenCategories } from '@/data/hiddenGroups';
import { withoutAdultChannels } from '@/data/live/liveGroups';
import { usePhoneLibrary } from '@/data/phoneLists';
import { usePlaying } from '@/playback/usePlaying';

export const ALL = 'all';

/** What the channels beside the picture can be narrowed down to. Those that are locked stay away. */
export function useGroups() {
  const { t } = useTranslation();
  const library = usePhoneLibrary(usePlaying((state) => state.channel?.playlistId));
  const hidden = useHiddenCategories('live', library);
  const showsAdult = useAdultVisible();
  const { indexes } = library;
  const { categoriesByKind, channelsByCategory } = useMemo(
    () => (showsAdult ? indexes : withoutAdultChannels(indexes)),
    [indexes, showsAdult],
  );
  return useMemo(
    () => [
      { id: ALL, label: t('m.live.allChannels') },
      ...categoriesByKind.live
        .filter(({ id, adult }) => !hidden.has(id) && (showsAdult || !adult))
        .map(({ id, name }) => ({ id, label: name, count: channelsByCategory.get(id)?.length ?? 0 })),
    ],
    [categoriesByKind, channelsByCategory, hidden, showsAdult, t],
  );
}
