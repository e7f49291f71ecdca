export const WINDOW = { width: 184, height: 104 };

const EDGE_PX = 12;
/** The bar of the tabs, with a little room. */
const BAR_PX = 64;

type Place = { x: number; y: number };
/** The screen, and what the phone's edges take of it. */
type Room = { width: number; height: number; top: number; right: number; bottom: number; left: number };

/** Where it begins, from the left upper corner of the screen. */
export const homeOf = ({ width, height, right, bottom }: Room): Place => ({
  x: width - WINDOW.width - right - EDGE_PX,
  y: height - WINDOW.height - bottom - BAR_PX,
});

/** Where it comes to rest after a drag, from its home: at the nearer side, and never over the edges. */
export function settle(at: Place, room: Room): Place {
  const home = homeOf(room);
  const isLeft = home.x + at.x + WINDOW.width / 2 < room.width / 2;
  return {
    x: isLeft ? room.left + EDGE_PX - home.x : 0,
    y: Math.min(0, Math.max(room.top + EDGE_PX - home.y, at.y)),
  };
}

const isWithin = (value: number, from: number, to: number) => value >= from && value <= to;

/** What a tap means: its buttons are larger than they look. */
export function actionAt({ x, y }: Place): 'close' | 'pause' | 'open' {
  if (isWithin(x, 0, 44) && isWithin(y, 0, 44)) return 'close';
  return isWithin(x, 66, 118) && isWithin(y, 58, WINDOW.height) ? 'pause' : 'open';
}
