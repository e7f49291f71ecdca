import type { MouseEvent } from 'react';

/**
 * Props for a view that a pointer can click though no arrow reaches it. What lies around the view doesn't hear
 * of the click.
 */
export const onClick = (press: () => void): object => ({
  onClick(event: MouseEvent) {
    event.stopPropagation();
    press();
  },
});

/** For what can be hit without a meaning, like a text between buttons. */
export const ignoresClicks = onClick(() => {});
