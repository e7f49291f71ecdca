/*
 * Draws a spinner that follows the pulling finger down over a list, and asks for a refresh if it
 * is let go far enough. During the pull `showAt` writes to the sign's element itself, without a
 * render. While `isRefreshing` is set, rendering alone places the sign and pulls change nothing.
 */
import { type CSSProperties, type ReactNode, useRef } from 'react';
import { ActivityIndicator } from 'react-native';
import { usePull } from './usePull';

type PullToRefreshProps = {
  isRefreshing: boolean;
  onRefresh: () => void;
  color: string;
  children: ReactNode;
};

/** The finger goes twice as far as the sign. */
const RESISTANCE = 0.5;
/**
 * The sign goes no further, and letting go here refreshes: 128 px of finger * 0.5 = 64.
 */
const FULL_PX = 64;
const REST_PX = 48;

/** Around a page's list: pulled down at its beginning, it asks for news. */
export function PullToRefresh({ isRefreshing, onRefresh, color, children }: PullToRefreshProps) {
  const sign = useRef<HTMLDivElement>(null);
  const showAt = (px: number, transition: string) => {
    Object.assign(sign.current!.style, {
      transition,
      transform: `translateY(${px}px)`,
      opacity: Math.min(1, px / REST_PX),
    });
  };
  const pull = usePull({
    onPull: (by) => !isRefreshing && showAt(Math.min(FULL_PX, by * RESISTANCE), 'none'),
    onLetGo(by) {
      if (isRefreshing) return;
      showAt(0, BACK);
      if (by * RESISTANCE >= FULL_PX) onRefresh();
    },
  });
  // The `key` below changes with `isRefreshing`, so a new element starts without the styles that
  // `showAt` left on the old one.
  const place = isRefreshing ? { transform: `translateY(${REST_PX}px)`, opacity: 1 } : HIDDEN;
  return (
    <div {...pull} style={PAGE}>
      {children}
      <div key={String(isRefreshing)} ref={sign} style={{ ...SIGN, ...place }}>
        <ActivityIndicator color={color} animating />
      </div>
    </div>
  );
}

const BACK = 'transform 200ms, opacity 200ms';
const PAGE: CSSProperties = {
  position: 'relative',
  display: 'flex',
  flexDirection: 'column',
  flex: 1,
  minHeight: 0,
};
const HIDDEN: CSSProperties = { transform: 'none', opacity: 0 };
const SIGN: CSSProperties = {
  position: 'absolute',
  top: -36,
  left: 'calc(50% - 18px)',
  padding: 8,
  borderRadius: 18,
  background: 'rgba(26,26,29,0.9)',
  pointerEvents: 'none',
};
