import { type TouchEvent, useRef } from 'react';

type PullHandlers = {
  /** How far down the finger has pulled, px. */
  onPull: (by: number) => void;
  /** `speed` in px per ms when it let go. */
  onLetGo: (by: number, speed: number) => void;
};

/** Less may still become a tap. */
const DECIDED_PX = 8;

type Pull = { x: number; y: number; by: number; at: number; speed: number; isPull: boolean | null };

/** Follows a finger that pulls down what can't be scrolled up any further. Returns props for the view. */
export function usePull({ onPull, onLetGo }: PullHandlers): object {
  const pull = useRef<Pull | null>(null);
  const end = () => {
    if (pull.current?.isPull) onLetGo(pull.current.by, pull.current.speed);
    pull.current = null;
  };
  return {
    onTouchStart({ touches, target, currentTarget, timeStamp }: TouchEvent) {
      const finger = touches[0]!;
      const canPull = touches.length === 1 && isAtTop(target as Element, currentTarget);
      pull.current = canPull
        ? { x: finger.clientX, y: finger.clientY, by: 0, at: timeStamp, speed: 0, isPull: null }
        : null;
    },
    onTouchMove({ touches, timeStamp }: TouchEvent) {
      const now = pull.current;
      if (!now) return;
      const { clientX, clientY } = touches[0]!;
      const by = Math.max(0, clientY - now.y);
      if (now.isPull === null) {
        const aside = Math.abs(clientX - now.x);
        if (Math.max(aside, Math.abs(clientY - now.y)) < DECIDED_PX) return;
        now.isPull = by > aside;
      }
      if (!now.isPull) return;
      now.speed = (by - now.by) / Math.max(1, timeStamp - now.at);
      now.by = by;
      now.at = timeStamp;
      onPull(by);
    },
    onTouchEnd: end,
    onTouchCancel: end,
  };
}

/** What lies over the view, like a sheet that one of its buttons has opened, belongs to it only in React's eyes. */
function isAtTop(touched: Element, view: Element): boolean {
  if (!view.contains(touched)) return false;
  for (let element = touched; element !== view; element = element.parentElement!) {
    if (element.scrollTop > 0) return false;
  }
  return view.scrollTop <= 0;
}
