import type { ShelfItem } from '@/api/contracts/home';
import { openItem } from '@/tv/home/openItem';
import { showMessage } from '@/tv/shell/Message';
import { playChannel } from '@/tv/shell/playChannel';

/** OK on an entry. One that is in none of the user's lists may lead nowhere. */
export function openEntry(item: ShelfItem | null, showsAdult: boolean) {
  if (!item || item.type === 'fixture') return;
  if (item.type === 'channel') playChannel(item.data, { onFailure: showMessage });
  else openItem(item, showsAdult);
}
