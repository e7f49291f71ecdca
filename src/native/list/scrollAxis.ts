/** The browser's names along the axis that scrolls, and across it. */
export type ScrollAxis = typeof DOWN | typeof ACROSS;

export const DOWN = {
  offset: 'scrollTop',
  extent: 'clientHeight',
  screen: 'innerHeight',
  start: 'top',
  size: 'height',
  crossStart: 'left',
  crossEnd: 'right',
  crossSize: 'width',
} as const;

export const ACROSS = {
  offset: 'scrollLeft',
  extent: 'clientWidth',
  screen: 'innerWidth',
  start: 'left',
  size: 'width',
  crossStart: 'top',
  crossEnd: 'bottom',
  crossSize: 'height',
} as const;
