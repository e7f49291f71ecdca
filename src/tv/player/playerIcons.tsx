/*
 * Draws the player's icons and ties its buttons to colours, labels and icons. The shapes go
 * through one of two wrappers, `Line` for strokes and `Solid` for filled forms, which take size
 * and colour from the caller. The tables are keyed by the button types of the store, so an id
 * added there without a label or an icon fails to compile.
 */
import type { ReactNode } from 'react';
import { type IconProps, LineIcon } from '@/drawings/LineIcon';
import { Path, Rect, Svg } from '@/native/Svg';
import { StarIcon } from '@/tv/ui/icons';
import type { ButtonId, PlayerAction } from './osdStore';

/**
 * The weight comes before the spread, so one given in the props would win.
 */
const Line = (props: IconProps & { children: ReactNode }) => <LineIcon weight={2} {...props} />;

/**
 * Shapes are drawn in a square of 24 units whatever the size: at 16, each unit is two thirds of a
 * pixel wide.
 */
const Solid = ({ size = 24, color, children }: IconProps & { children: ReactNode }) => (
  <Svg width={size} height={size} viewBox="0 0 24 24" fill={color}>
    {children}
  </Svg>
);

export const PauseIcon = (props: IconProps) => (
  <Solid {...props}>
    <Rect x="6" y="4.5" width="4.2" height="15" rx="1.4" />
    <Rect x="13.8" y="4.5" width="4.2" height="15" rx="1.4" />
  </Solid>
);

/**
 * Going back mirrors only the arrow: the matrix turns x into 24 - x, so 9.2 becomes 14.8. The
 * digits are a path of their own, since mirrored they could not be read.
 */
export const Seek10Icon = ({ back = false, ...props }: IconProps & { back?: boolean }) => (
  <Line {...props}>
    <Path
      d="M12 4.2a8.3 8.3 0 1 1-8 6.1M12 4.2 9.2 1.8M12 4.2 9.2 6.9"
      transform={back ? 'matrix(-1 0 0 1 24 0)' : undefined}
    />
    <Path
      strokeWidth={1.6}
      d="M8.8 10.3 10.2 9.5v6M13.9 9.5c1.1 0 1.7 1 1.7 3s-.6 3-1.7 3-1.7-1-1.7-3 .6-3 1.7-3Z"
    />
  </Line>
);

export const ReplayIcon = (props: IconProps) => (
  <Line {...props}>
    <Path d="M4.5 4.5v5h5M4.9 9.5A8.2 8.2 0 1 1 3.9 13M10.3 9v6l4.7-3Z" />
  </Line>
);

const AudioIcon = (props: IconProps) => (
  <Line {...props}>
    <Path d="M5 9.5v5M9.7 5v14M14.3 8v8M19 10.5v3" />
  </Line>
);

const SubtitlesIcon = (props: IconProps) => (
  <Line {...props}>
    <Rect x="3" y="5" width="18" height="14" rx="2.6" />
    <Path d="M7 12h3M13 12h4M7 15.5h10" />
  </Line>
);

const QualityIcon = (props: IconProps) => (
  <Solid {...props}>
    <Rect x="4" y="14" width="4" height="6" rx="1" />
    <Rect x="10" y="9" width="4" height="11" rx="1" />
    <Rect x="16" y="4" width="4" height="16" rx="1" />
  </Solid>
);

const ZoomIcon = (props: IconProps) => (
  <Line {...props}>
    <Rect x="2.5" y="5" width="19" height="14" rx="2" />
    <Path d="M6 11V8.5h3M18 13v2.5h-3" />
  </Line>
);

const SpeedIcon = (props: IconProps) => (
  <Line {...props}>
    <Path d="M6.3 18a8.5 8.5 0 1 1 11.4 0M12 13l3.6-3.6" />
  </Line>
);

/** Of the key on the remote that does the same. */
export const ACTION_COLOURS: Partial<Record<ButtonId, string>> = {
  favorite: '#E0453A',
  audio: '#43A047',
  subtitle: '#F4C63A',
  quality: '#2F80ED',
};

/**
 * These are translation keys, not texts to show as they are.
 */
export const ACTION_LABELS: Record<ButtonId, string> = {
  live: 'player.backToLive',
  favorite: 'player.favorite',
  audio: 'player.audioMenu',
  subtitle: 'player.subtitleMenu',
  quality: 'player.qualityMenu',
  zoom: 'player.zoom',
  speed: 'player.speed',
};

/**
 * 'live' has a label but is no `PlayerAction`, so whoever draws that button can't look up an icon
 * here.
 */
export const ACTION_ICONS: Record<PlayerAction, (props: IconProps) => ReactNode> = {
  favorite: StarIcon,
  audio: AudioIcon,
  subtitle: SubtitlesIcon,
  quality: QualityIcon,
  zoom: ZoomIcon,
  speed: SpeedIcon,
};
