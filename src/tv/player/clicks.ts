import { isFilmLike } from '@/playback/playerState';
import { handleKey } from './keys';
import { closeMenu, hideOsd } from './osdState';
import { type ButtonId, playing, type TransportId, useOsd } from './osdStore';
import { closePanel } from './panel/panelActions';
import { dropScrub } from './scrubbing';

type Place = { zone: 'transport'; transport: TransportId } | { zone: 'buttons'; button: ButtonId };

/** A pointer brings the keys to what it clicks, and is an OK there. */
export function clickControl(place: Place) {
  dropScrub();
  useOsd.setState(place);
  handleKey({ type: 'select' });
}

/** `key` is another one where the row shows what that does. */
export function clickMenuRow(row: string, key: 'select' | 'left' | 'right' = 'select') {
  const { menu } = useOsd.getState();
  if (menu) useOsd.setState({ menu: { ...menu, row } });
  handleKey({ type: key });
}

/** Closes what lies over the picture, but never the player. */
export function clickBeside() {
  const { zone, isOsdVisible } = useOsd.getState();
  if (zone === 'menu') return closeMenu();
  if (zone === 'panel') return closePanel();
  if (!isOsdVisible || !isFilmLike(playing())) return handleKey({ type: 'select' });
  dropScrub();
  hideOsd();
}
