import type { MovieCardDto } from '@/api/contracts/catalog';
import type { ShelfItem } from '@/api/contracts/home';
import { filmRef } from '@/api/contracts/refs';
import { navigate } from '@/app/navigation';
import { isAdult } from '@/data/adult';
import { pastTheLock } from '@/data/adultLock';
import { fetchHistory } from '@/data/home/continueWatching';
import { phoneLibraryNow } from '@/data/phoneLists';
import { filmProgress, resumeEntries, startOf } from '@/data/titles/progress';
import { titleNameOf } from '@/data/titles/titleName';
import { showMessage } from '@/phone/shell/Message';
import { openCard } from '@/phone/shell/openCard';
import { filmPlayback } from '@/playback/filmPlayback';
import { launchPlayback } from '@/playback/launch';

/** A film that only its list knows has little to tell, so from here it plays at once. */
export function openFromHome(item: ShelfItem) {
  if (item.type === 'movie' && item.data.tmdbId === null)
    pastTheLock(isAdult(item.data, phoneLibraryNow()), () => void playFilm(item.data));
  else if (item.type === 'resume' && item.data.kind === 'live' && !item.data.playRef?.itemId)
    navigate('Tabs', { screen: 'Live' }); // it can be looked for there
  else openCard(item);
}

const playFilm = (film: MovieCardDto) => launchPlayback(() => goingOn(film), showMessage);

/** From where it was left, if it was begun. */
async function goingOn(film: MovieCardDto) {
  const [playback, history] = await Promise.all([
    filmPlayback({ ...film, itemId: film.id, title: titleNameOf(film) }),
    fetchHistory(),
  ]);
  const progress = filmProgress(resumeEntries(history), [filmRef(film)], [film]);
  return playback && { ...playback, startPositionSec: startOf(progress) };
}
