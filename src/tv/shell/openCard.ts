import type { ShelfItem } from '@/api/contracts/home';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import { openItem } from '@/playback/openItem';
import { showMessage } from './Message';
import { openItemPage } from './shell';

/** OK on a card. One that is in none of the user's lists may lead nowhere. */
export const openCard = (item: ShelfItem | null, onFailure = showMessage) =>
  item && openItem(item, { library: useCatalogStore.getState(), openPage: openItemPage, onFailure });
