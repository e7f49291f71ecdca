import { useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { useAdultVisible } from '@/data/adult';
import { useLiveCategories } from '@/data/live/liveLibrary';
import { usePhoneLibrary } from '@/data/phoneLists';
import { usePlaying } from '@/playback/usePlaying';

export const ALL = 'all';

/**
 * What the channels beside the picture can be narrowed down to. Those that are locked stay away. A group that isn't
 * there, or has gone, gives way to all channels.
 */
export function useGroups(wantedId: string | null) {
  const { t } = useTranslation();
  const library = usePhoneLibrary(usePlaying((state) => state.channel?.playlistId));
  const showsAdult = useAdultVisible();
  const adultMode = showsAdult ? 'open' : 'hidden';
  const { categories } = useLiveCategories(library, { adultMode, showsAdult, isAdultLast: false });
  const groups = useMemo(
    () => [
      { id: ALL, label: t('m.live.allChannels') },
      ...categories.map(({ category: { id, name }, count, startsSection }) => ({
        id,
        label: name,
        count,
        startsSection,
      })),
    ],
    [categories, t],
  );
  return { groups, open: groups.find(({ id }) => id === wantedId) ?? groups[0]! };
}
