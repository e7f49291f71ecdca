import { StyleSheet, Text, type TextProps, type TextStyle } from 'react-native';

type LongTextProps = Omit<TextProps, 'numberOfLines' | 'children'> & {
  /** As many as it takes, if there is no limit. A single one looks like any other text. */
  lines: number | undefined;
  children: string;
};

/**
 * A text that is cut behind some lines. Room below, which a single line has for the dots of Arabic letters, would show
 * the tips of the next line. So Arabic has higher lines here.
 */
export function LongText({ lines, style, children, ...rest }: LongTextProps) {
  const room = ARABIC.test(children) ? arabicRoom(StyleSheet.flatten(style)) : NO_ROOM_BELOW;
  return (
    <Text {...rest} numberOfLines={lines} style={[style, lines !== 1 && room]}>
      {children}
    </Text>
  );
}

const ARABIC = /\p{Script=Arabic}/u;

const NO_ROOM_BELOW = { marginBottom: 0, paddingBottom: 0 };

function arabicRoom({ fontSize = 0, lineHeight = 0 }: TextStyle) {
  const below = Math.ceil(fontSize / 10);
  return {
    marginBottom: -below,
    paddingBottom: below,
    lineHeight: Math.max(lineHeight, Math.floor(1.5 * fontSize)),
  };
}
