/*
 * Draws the row of one kept entry: a picture, a title, an optional line below it and an optional
 * remove button. EntryRow puts these together, while EntryPicture makes the picture that a caller
 * passes in. RemoveButton also serves alone, as for the single episodes of the history. The height
 * is fixed, so a list can know it without measuring.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { initialsOf } from '@/data/initials';
import { mayRemove } from '@/data/library/closingRows';
import { LongText } from '@/native/LongText';
import { Touchable } from '@/native/touch/Touchable';
import { ChevronRightIcon, CloseIcon } from '@/phone/ui/icons';
import { Poster } from '@/phone/ui/Poster';
import { colors, mradius, space, TOUCH, text } from '@/phone/ui/theme';

type EntryRowProps = {
  picture: ReactNode;
  title: string;
  subtitle?: string | null;
  /** Behind the subtitle. */
  tag?: ReactNode;
  /** Something that is over. */
  isPast?: boolean;
  /** It leads nowhere without. */
  onPress?: () => void;
  /** Whether a group below it is open. */
  isExpanded?: boolean;
  /**
   * Its button stands beside the touchable part and not within it, so removing an entry doesn't
   * open it as well.
   */
  remove?: { label: string; onPress: () => void };
};

/**
 * Used by the row's style and by the lists that state its height, so change it only here. A poster
 * of 66 leaves (80 - 66) / 2 = 7 above and below.
 */
export const ENTRY_HEIGHT = 80;

/** Something that the user keeps, and the way to drop it. */
export function EntryRow(props: EntryRowProps) {
  // isExpanded has three states: undefined draws no chevron, false one that points right, and true
  // turns it by 90 degrees to point down.
  const { picture, title, subtitle, tag, isPast = false, onPress, isExpanded, remove } = props;
  return (
    <View style={[styles.row, isPast && styles.past]}>
      <Touchable expanded={isExpanded} disabled={!onPress} onPress={() => onPress?.()} style={styles.main}>
        {picture}
        <View style={styles.texts}>
          <LongText lines={2} style={text.strong}>
            {title}
          </LongText>
          {!!(subtitle || tag) && (
            <View style={styles.line}>
              <Text numberOfLines={1} style={styles.subtitle}>
                {subtitle}
              </Text>
              {tag}
            </View>
          )}
        </View>
        {isExpanded !== undefined && (
          <View style={isExpanded && styles.turned}>
            <ChevronRightIcon size={18} color={colors.textSecondary} />
          </View>
        )}
      </Touchable>
      {remove && <RemoveButton {...remove} />}
    </View>
  );
}

/**
 * mayRemove is asked at the tap and not when the button is drawn; if it says no, the tap does
 * nothing.
 */
export const RemoveButton = ({ label, onPress }: { label: string; onPress: () => void }) => (
  <Touchable label={label} onPress={() => mayRemove() && onPress()} style={styles.remove}>
    <CloseIcon size={18} color={colors.textSecondary} />
  </Touchable>
);

/** A poster, or a channel's logo as a whole. */
export const EntryPicture = ({
  url,
  name,
  isLogo,
}: {
  url: string | null;
  /**
   * For a poster the label is the first character. Spreading the string keeps a character of two
   * UTF-16 units whole, where an index would cut it in half.
   */
  name: string;
  isLogo?: boolean;
}) => (
  <View aria-hidden style={isLogo ? styles.logo : styles.poster}>
    <Poster
      url={url}
      label={isLogo ? initialsOf(name) : ([...name][0] ?? '')}
      artWidth={2 * PICTURE_WIDTH}
      fit={isLogo ? 'contain' : 'cover'}
    />
  </View>
);

/**
 * EntryPicture reads this only when it draws, but the styles read it while the module loads, so it
 * must stay above them. The artwork width asked for is 2 * 44 = 88.
 */
const PICTURE_WIDTH = 44;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', height: ENTRY_HEIGHT, paddingRight: space.xs },
  past: { opacity: 0.62 },
  main: { flex: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', paddingLeft: space.md },
  texts: { flex: 1, minWidth: 0, gap: 3, marginLeft: space.md },
  line: { flexDirection: 'row', alignItems: 'center', gap: space.sm },
  subtitle: { ...text.small, flexShrink: 1 },
  turned: { transform: [{ rotate: '90deg' }] },
  remove: { width: TOUCH + space.xs, alignItems: 'center', justifyContent: 'center' },
  poster: {
    width: PICTURE_WIDTH,
    height: 66,
    borderRadius: mradius.sm,
    backgroundColor: colors.surfaceRaised,
    overflow: 'hidden',
  },
  logo: { width: PICTURE_WIDTH, height: PICTURE_WIDTH, borderRadius: mradius.sm, overflow: 'hidden' },
});
