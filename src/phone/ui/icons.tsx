/*
 * Builds the icons of the phone screens as components around `LineIcon`. Plain outlines come from
 * `line` and `framed`, which turn a size and a path into a component; icons with filled parts,
 * variants or a broken outline are written out. The caller's props are spread after an icon's own
 * size and weight, so they win.
 */
import type { ReactNode } from 'react';
import { type IconProps, LineIcon } from '@/drawings/LineIcon';
import { Path, Rect } from '@/native/Svg';

/** Drawings only: whoever shows one makes it touchable, and says what it is. */
type Drawing = (props: IconProps) => ReactNode;

/**
 * Returns a new component with each call, so call it at the top of a module: within a render,
 * React would take every result for another component and mount it anew. The path does not depend
 * on `size`: ChevronDownIcon has size 18 and draws as far as 19. Draw a new path to the same grid
 * as the others.
 */
const line =
  (size: number, d: string, weight = 2): Drawing =>
  (props) => (
    <LineIcon size={size} weight={weight} {...props}>
      <Path d={d} />
    </LineIcon>
  );

type Frame = { x: number; y: number; width: number; height: number };

/**
 * The corner radius is the same for all frames. The path comes after the frame and lies over it.
 */
const framed =
  (size: number, frame: Frame, d: string, weight = 2): Drawing =>
  (props) => (
    <LineIcon size={size} weight={weight} {...props}>
      <Rect {...frame} rx="2.6" />
      <Path d={d} />
    </LineIcon>
  );

/**
 * A thinner line for drawings with more detail in them.
 */
const FINE = 1.8;
/**
 * The guide and the subtitles share this outline.
 */
const SCREEN = { x: 3, y: 5, width: 18, height: 14 };

export const HomeIcon = line(
  24,
  'M3.5 11.2 12 4l8.5 7.2M5.8 9.4V18a2 2 0 0 0 2 2h8.4a2 2 0 0 0 2-2V9.4M10 20v-5.5h4V20',
);
/**
 * Both upper strokes start at y 7, the top edge of the frame; whoever moves one has to move the
 * other.
 */
export const LiveIcon = framed(
  24,
  { x: 3, y: 7, width: 18, height: 12 },
  'M12 7 8.5 3.2M12 7l3.5-3.8M8 21.6v-.4M16 21.6v-.4',
);
export const MoviesIcon = framed(
  24,
  { x: 3, y: 4.5, width: 18, height: 15.5 },
  'M3 10h18M8 4.5 5.6 10M13.5 4.5 11.1 10M19 4.5 16.6 10',
  FINE,
);
/**
 * Written out because the triangle is filled with the caller's color. It passes no size of its own
 * to `LineIcon`.
 */
export const SeriesIcon: Drawing = (props) => (
  <LineIcon weight={FINE} {...props}>
    <Rect x="3" y="9.5" width="18" height="11.5" rx="2.6" />
    <Path d="M5.5 6.3h13M8 3.2h8" />
    <Path fill={props.color} d="M10.4 12.8v5l4-2.5Z" />
  </LineIcon>
);
export const MatchDayIcon = line(
  24,
  'M7.5 4h9v5.5a4.5 4.5 0 0 1-9 0ZM7.5 5.5h-3c0 3.2 1 4.9 3.3 5.1M16.5 5.5h3c0 3.2-1 4.9-3.3 5.1M12 14v6M8.5 20h7',
);

export const BackIcon = line(24, 'm15 5-7 7 7 7');
export const ChevronRightIcon = line(24, 'm9 5 7 7-7 7');
export const ChevronDownIcon = line(18, 'm5 9 7 7 7-7');
export const CheckIcon = line(20, 'm5 12.5 4.6 4.6L19 7.5');
export const CloseIcon = line(22, 'M6 6l12 12M18 6 6 18');
export const PlusIcon = line(20, 'M12 5v14M5 12h14');
export const SearchIcon = line(18, 'M17.5 10.8a6.7 6.7 0 1 1-13.4 0 6.7 6.7 0 0 1 13.4 0ZM15.7 15.7l4.8 4.8');
/**
 * `filled` is taken out here and does not reach `LineIcon`. The body takes the caller's color as
 * its fill; the clapper remains a line.
 */
export const BellIcon = ({ filled = false, ...props }: IconProps & { filled?: boolean }) => (
  <LineIcon size={22} weight={2} {...props}>
    <Path fill={filled ? props.color : 'none'} d="M6 17h12l-1.4-2.4V11a4.6 4.6 0 0 0-9.2 0v3.6Z" />
    <Path d="M10.3 20a1.9 1.9 0 0 0 3.4 0" />
  </LineIcon>
);
export const GearIcon = line(
  22,
  'M15 12a3 3 0 1 1-6 0 3 3 0 0 1 6 0ZM10.3 3h3.4l.5 2.5 1.7 1 2.4-.8 1.7 2.9-1.9 1.7v2l1.9 1.7-1.7 2.9-2.4-.8-1.7 1-.5 2.5h-3.4l-.5-2.5-1.7-1-2.4.8L4 14l1.9-1.7v-2L4 8.6l1.7-2.9 2.4.8 1.7-1Z',
);
export const GlobeIcon = line(
  22,
  'M21 12a9 9 0 1 1-18 0 9 9 0 0 1 18 0ZM3 12h18M12 3c5.3 5 5.3 13 0 18M12 3c-5.3 5-5.3 13 0 18',
);
export const UserIcon = line(22, 'M16 8a4 4 0 1 1-8 0 4 4 0 0 1 8 0ZM4.5 20.5a7.5 7.5 0 0 1 15 0');
export const WatchlistIcon = line(22, 'M6 4h12v16.5l-6-4.2-6 4.2ZM9.5 8.5h5M9.5 12h5');
/**
 * The dots are strokes of 0.01 length, so what shows of them comes from the line's caps.
 */
export const ListIcon = line(
  24,
  'M8.5 6.5H20M8.5 12H20M8.5 17.5H20M4.5 6.5h.01M4.5 12h.01M4.5 17.5h.01',
  FINE,
);
export const PhoneIcon = framed(22, { x: 6.5, y: 2.8, width: 11, height: 18.4 }, 'M10.8 18.2h2.4', FINE);
export const EpgIcon = framed(22, SCREEN, 'M3 9.5h18M9 5v4.5M7 13h10M7 16h6', FINE);

export const AudioTrackIcon = line(22, 'M5 9.5v5M9.7 5v14M14.3 8v8M19 10.5v3', FINE);
export const SubtitlesIcon = framed(22, SCREEN, 'M7 12h3M13 12h4M7 15.5h10', FINE);
export const VolumeIcon = line(
  22,
  'M4 9.5v5h3.5L12 18.5v-13L7.5 9.5ZM15.5 9a4.2 4.2 0 0 1 0 6M18 6.5a7.8 7.8 0 0 1 0 11',
  FINE,
);
/**
 * The speaker is the same path as in VolumeIcon, so it stays in place when one replaces the other.
 */
export const VolumeMuteIcon = line(22, 'M4 9.5v5h3.5L12 18.5v-13L7.5 9.5ZM16 9.5l5 5M21 9.5l-5 5', FINE);
export const SunIcon = line(
  22,
  'M16 12a4 4 0 1 1-8 0 4 4 0 0 1 8 0ZM12 2.5v2M12 19.5v2M2.5 12h2M19.5 12h2M5.3 5.3l1.4 1.4M17.3 17.3l1.4 1.4M5.3 18.7l1.4-1.4M17.3 6.7l1.4-1.4',
);
/**
 * The corners point outwards, at 4 and 20; those of CollapseIcon point inwards, at 9 and 15.
 */
export const ExpandIcon = line(24, 'M4 9V4h5M15 4h5v5M20 15v5h-5M9 20H4v-5');
export const CollapseIcon = line(24, 'M9 4v5H4M20 9h-5V4M15 20v-5h5M4 15h5v5');
/**
 * The outline is left open at the lower right, where the small window sits, which a whole `Rect`
 * from `framed` could not do. Its corners have the same radius of 2.6.
 */
export const PipIcon: Drawing = (props) => (
  <LineIcon size={22} weight={FINE} {...props}>
    <Path d="M21 10.5V7.6A2.6 2.6 0 0 0 18.4 5H5.6A2.6 2.6 0 0 0 3 7.6v8.8A2.6 2.6 0 0 0 5.6 19H10" />
    <Rect x="13" y="13.5" width="8.5" height="6" rx="1.5" />
  </LineIcon>
);

/**
 * Outline and iris are one path; `crossed` only adds the stroke, so the eye itself does not
 * change.
 */
export const EyeIcon = ({ crossed = false, ...props }: IconProps & { crossed?: boolean }) => (
  <LineIcon size={20} weight={FINE} {...props}>
    <Path d="M2.5 12c2.3-4.3 5.5-6.5 9.5-6.5s7.2 2.2 9.5 6.5c-2.3 4.3-5.5 6.5-9.5 6.5S4.8 16.3 2.5 12ZM15 12a3 3 0 1 1-6 0 3 3 0 0 1 6 0Z" />
    {crossed && <Path d="M4.5 20 19.5 4" />}
  </LineIcon>
);

/**
 * Both shackles start alike on the left. The closed one comes down to the body at y 10.5, the open
 * one ends in the air at 5.8. The keyhole has no stroke, which would make it larger than its
 * radius of 1.3.
 */
export const LockIcon = ({ open = false, ...props }: IconProps & { open?: boolean }) => (
  <LineIcon size={22} weight={2} {...props}>
    <Rect x="5" y="10.5" width="14" height="10" rx="2.6" />
    <Path d={open ? 'M8 10.5V7.3a4 4 0 0 1 7.7-1.5' : 'M8 10.5V7.3a4 4 0 0 1 8 0v3.2'} />
    <Path fill={props.color} stroke="none" d="M13.3 15.5a1.3 1.3 0 1 1-2.6 0 1.3 1.3 0 0 1 2.6 0Z" />
  </LineIcon>
);

/**
 * Unfilled it is only the outline, and the points stay where they are either way.
 */
export const StarIcon = ({ filled = false, ...props }: IconProps & { filled?: boolean }) => (
  <LineIcon size={22} weight={FINE} {...props}>
    <Path
      fill={filled ? props.color : 'none'}
      d="m12 3 2.7 5.8 6.3.8-4.6 4.4 1.2 6.3L12 17.2l-5.6 3.1L7.6 14 3 9.6l6.3-.8Z"
    />
  </LineIcon>
);

type TriangleProps = IconProps & { dir?: 'left' | 'right' };

/**
 * The two paths mirror each other about x 12: 7 to 18 becomes 17 to 6.
 */
export const Triangle = ({ dir = 'right', ...props }: TriangleProps) => (
  <LineIcon size={20} weight={1} {...props}>
    <Path fill={props.color} d={dir === 'left' ? 'M17 5v14L6 12Z' : 'M7 5v14l11-7Z'} />
  </LineIcon>
);

/**
 * Its 28 replaces the triangle's 20, and a size from the caller replaces both.
 */
export const PlayIcon: Drawing = (props) => <Triangle size={28} {...props} />;

/**
 * The bars are filled shapes and need no line, hence weight 0.
 */
export const PauseIcon: Drawing = (props) => (
  <LineIcon size={28} weight={0} {...props}>
    <Rect x="6" y="4.5" width="4.2" height="15" rx="1.4" fill={props.color} />
    <Rect x="13.8" y="4.5" width="4.2" height="15" rx="1.4" fill={props.color} />
  </LineIcon>
);

/**
 * A triangle and a bar 2 wide in one path, mirrored for `prev`. `dir` has no default, so the
 * caller has to choose.
 */
export const SkipTrackIcon = ({ dir, ...props }: IconProps & { dir: 'next' | 'prev' }) => (
  <LineIcon size={22} weight={1} {...props}>
    <Path
      fill={props.color}
      d={dir === 'next' ? 'M5 5v14l10.5-7ZM17 5h2v14h-2Z' : 'M19 5v14L8.5 12ZM5 5h2v14H5Z'}
    />
  </LineIcon>
);

/**
 * Draws two arrowheads and no figure; a label has to tell how far it jumps.
 */
export const Seek10Icon = ({ dir, ...props }: IconProps & { dir: 'back' | 'forward' }) => (
  <LineIcon size={26} weight={2} {...props}>
    <Path d={dir === 'back' ? 'm11.5 6-6 6 6 6M18.5 6l-6 6 6 6' : 'm5.5 6 6 6-6 6M12.5 6l6 6-6 6'} />
  </LineIcon>
);
