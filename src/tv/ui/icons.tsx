/*
 * Draws the line and solid icons of the TV screens, each a stateless component that turns its
 * props into one small drawing. Most hand their props whole to LineIcon and supply only the shapes
 * inside it, so size and colour are settled there. The play triangle and the star build their own
 * Svg instead, since they are filled, and they set their own default size and a 24 by 24 viewBox.
 */
import { type IconProps, LineIcon } from '@/drawings/LineIcon';
import { FOOTBALL } from '@/drawings/SportIcon';
import { Path, Rect, Svg } from '@/native/Svg';

export const HomeIcon = (props: IconProps) => (
  <LineIcon {...props}>
    <Path d="M4 11.2 12 4.5l8 6.7M6 9.8V19.5h12V9.8M10 19.5v-5.2h4v5.2" />
  </LineIcon>
);

export const LiveIcon = (props: IconProps) => (
  <LineIcon {...props}>
    <Rect x="3" y="7" width="18" height="12" rx="2.4" />
    <Path d="M12 7 8.5 3.2M12 7l3.5-3.8M8 21.2v-.4M16 21.2v-.4" />
  </LineIcon>
);

export const PhoneIcon = (props: IconProps) => (
  <LineIcon {...props}>
    <Rect x="6.5" y="2.8" width="11" height="18.4" rx="2.4" />
    <Path d="M10.8 18.2h2.4" />
  </LineIcon>
);

export const SearchIcon = (props: IconProps) => (
  <LineIcon {...props}>
    <Path d="M17.5 10.8a6.7 6.7 0 1 1-13.4 0 6.7 6.7 0 0 1 13.4 0ZM15.7 15.7l4.6 4.6" />
  </LineIcon>
);

export const MicIcon = (props: IconProps) => (
  <LineIcon {...props}>
    <Rect x="9" y="3.5" width="6" height="10.5" rx="3" />
    <Path d="M5.5 11.5a6.5 6.5 0 0 0 13 0M12 18v2.8" />
  </LineIcon>
);

export const FilmIcon = (props: IconProps) => (
  <LineIcon {...props}>
    <Rect x="3.5" y="4.5" width="17" height="15" rx="2.4" />
    <Path d="M8 4.5v15M16 4.5v15M3.5 9.5H8M3.5 14.5H8M16 9.5h4.5M16 14.5h4.5" />
  </LineIcon>
);

export const SeriesIcon = (props: IconProps) => (
  <LineIcon {...props}>
    <Rect x="3.5" y="9.5" width="17" height="11" rx="2.4" />
    <Path d="M5.5 6.5h13M7.5 3.5h9M10.5 12.8v4.4l3.8-2.2Z" />
  </LineIcon>
);

/**
 * Each knob is a circle of radius 3, made of two half arcs because one arc can't end where it
 * starts. The tracks stop at its edge: the upper one runs from 4 to 13, the knob from 13 to 19,
 * the rest from 19 to 20. Whoever moves a knob has to move the track ends too.
 */
export const SettingsIcon = (props: IconProps) => (
  <LineIcon {...props}>
    <Path d="M4 7h9M19 7h1M4 17h1M11 17h9M13 7a3 3 0 1 0 6 0 3 3 0 1 0-6 0ZM5 17a3 3 0 1 0 6 0 3 3 0 1 0-6 0Z" />
  </LineIcon>
);

/**
 * The outline is shared with SportIcon, so a change to it there shows here as well.
 */
export const SportsIcon = (props: IconProps) => (
  <LineIcon {...props}>
    <Path d={FOOTBALL} />
  </LineIcon>
);

export const WatchlistIcon = (props: IconProps) => (
  <LineIcon {...props}>
    <Path d="M6.5 4.5h11v15.3L12 15.8l-5.5 4ZM9.5 9.3h5" />
  </LineIcon>
);

export const HistoryIcon = (props: IconProps) => (
  <LineIcon {...props}>
    <Path d="M4.2 9.2A8.3 8.3 0 1 1 3.7 12.5M3.8 4.8v4.5h4.5M12 7.5V12l3.2 2" />
  </LineIcon>
);

/**
 * `isSet` is taken out so that it doesn't reach LineIcon, while `color` stays in `props` for both
 * the lines and the fill.
 */
export const BellIcon = ({ isSet = false, ...props }: IconProps & { isSet?: boolean }) => (
  <LineIcon {...props}>
    <Path
      fill={isSet ? props.color : 'none'}
      d="M6 17h12l-1.4-2.4V11a4.6 4.6 0 0 0-9.2 0v3.6L6 17ZM10.3 19.6a1.9 1.9 0 0 0 3.4 0"
    />
  </LineIcon>
);

export const LockIcon = (props: IconProps) => (
  <LineIcon {...props}>
    <Rect x="5" y="10.5" width="14" height="10" rx="2.4" />
    <Path d="M8 10.5V7.6a4 4 0 0 1 8 0v2.9M12 14.5v2" />
  </LineIcon>
);

export const PinIcon = (props: IconProps) => (
  <LineIcon {...props}>
    <Path d="M9 4h6l-1 6 3 3.5H7L10 10 9 4ZM12 13.5V20" />
  </LineIcon>
);

export const ChevronRight = (props: IconProps) => (
  <LineIcon {...props}>
    <Path d="m9 5.5 6.5 6.5L9 18.5" />
  </LineIcon>
);

export const CheckIcon = (props: IconProps) => (
  <LineIcon {...props}>
    <Path d="m5 12.5 4.6 4.6L19 7.5" />
  </LineIcon>
);

export const PlusIcon = (props: IconProps) => (
  <LineIcon {...props}>
    <Path d="M12 5v14M5 12h14" />
  </LineIcon>
);

export const TrailerIcon = (props: IconProps) => (
  <LineIcon {...props}>
    <Rect x="3" y="5" width="18" height="14" rx="2.4" />
    <Path d="M10 9.2v5.6l4.8-2.8ZM3 9h2.5M3 15h2.5M18.5 9H21M18.5 15H21" />
  </LineIcon>
);

/**
 * Takes only `size` and `color`; other props are dropped.
 */
export const PlayIcon = ({ size = 24, color }: IconProps) => (
  <Svg width={size} height={size} viewBox="0 0 24 24">
    <Path
      fill={color}
      d="M7 5.2c0-1.3 1.4-2.1 2.5-1.4l10.3 6.8c1 .7 1 2.1 0 2.8L9.5 20.2c-1.1.7-2.5-.1-2.5-1.4Z"
    />
  </Svg>
);

/**
 * The stroke is in viewBox units and shrinks with the star: at the default size, 2 becomes 2 × 14
 * / 24, about 1.2 px.
 */
export const StarIcon = ({ size = 14, color, isEmpty = false }: IconProps & { isEmpty?: boolean }) => (
  <Svg width={size} height={size} viewBox="0 0 24 24" stroke={isEmpty ? color : 'none'} strokeWidth={2}>
    <Path
      fill={isEmpty ? 'none' : color}
      d="m12 2.8 2.8 5.9 6.4.8-4.7 4.5 1.2 6.4L12 17.2l-5.7 3.2 1.2-6.4L2.8 9.5l6.4-.8Z"
    />
  </Svg>
);
