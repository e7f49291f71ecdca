/*
 * Opens what a tapped card stands for: `openItem` gets the library as it is at the moment of the
 * tap, `openItemPage` for cards that lead to a page, and `showMessage` for failures.
 */
import type { ShelfItem } from '@/api/contracts/home';
import { navigate } from '@/app/navigation';
import type { ItemPage } from '@/data/itemPage';
import { phoneLibraryNow } from '@/data/phoneLists';
import { openItem } from '@/playback/openItem';
import { showMessage } from './Message';
import type { RootStackParams } from './routes';

/** A tap on a card: its page, or it plays. */
export const openCard = (item: ShelfItem) =>
  openItem(item, { library: phoneLibraryNow(), openPage: openItemPage, onFailure: showMessage });

/**
 * A kind of page added to `ItemPage` fails to compile until it has a route here.
 */
const NAMES: Record<ItemPage['page'], keyof RootStackParams> = {
  film: 'MovieDetail',
  series: 'SeriesDetail',
  fixture: 'FixtureDetail',
};

export const openItemPage = ({ page, props }: ItemPage) => navigate(NAMES[page], props);
