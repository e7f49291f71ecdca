import type { ReactNode } from 'react';
import { type LayoutChangeEvent, Pressable, type StyleProp, View, type ViewStyle } from 'react-native';

type TouchableProps = {
  onPress: () => void;
  onLongPress?: () => void;
  /** What a screen reader says, where the texts in it don't. */
  label?: string;
  role?: 'button' | 'tab' | 'radio' | 'checkbox' | 'switch' | 'link';
  /** For what is one of several, where the label doesn't say it. */
  selected?: boolean;
  checked?: boolean;
  /** Of what opens in place. */
  expanded?: boolean;
  disabled?: boolean;
  /** How it looks under the finger. */
  pressedOpacity?: number;
  /** The same for what shouldn't fade. */
  pressedStyle?: ViewStyle;
  /** How far around it a finger still hits, px. */
  reach?: number;
  style?: StyleProp<ViewStyle>;
  testID?: string;
  onLayout?: (event: LayoutChangeEvent) => void;
  children: ReactNode;
};

/** All that a finger can press: it answers at once, and says what it is. One can't lie in another. */
export function Touchable(props: TouchableProps) {
  const {
    label,
    role = 'button',
    selected,
    checked,
    expanded,
    pressedOpacity = 0.7,
    pressedStyle = { opacity: pressedOpacity },
    reach = 0,
    style,
    children,
    ...press
  } = props;
  return (
    <Pressable
      {...press}
      {...AT_ONCE}
      role={role}
      aria-label={label}
      {...(role === 'button' ? { 'aria-pressed': selected } : { 'aria-selected': selected })}
      aria-checked={checked}
      aria-expanded={expanded}
      style={({ pressed }) => [style, pressed && pressedStyle]}
    >
      {reach > 0 && (
        <View style={{ position: 'absolute', top: -reach, right: -reach, bottom: -reach, left: -reach }} />
      )}
      {children}
    </Pressable>
  );
}

/** Known to the browser's view only. */
const AT_ONCE = { delayPressIn: 0 };
