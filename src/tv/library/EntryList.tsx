/*
 * Draws a vertical list of entries in which a line can have two places to focus: the entry itself
 * and a button at its end. EntryList works out the number of places for each line, and FocusList
 * hands back the id and the place that was selected, which decides between onOpen and onAction.
 * Headings share the list with the entries and take a line of the same size. Rows hold no state;
 * how they look follows from the focused place they are given.
 */
import { StyleSheet, Text, View } from 'react-native';
import { cardArtUrl, GRID_ART_WIDTH } from '@/data/images/images';
import { useClosingRows } from '@/data/library/closingRows';
import { useSameItems } from '@/data/sameItems';
import { Artwork } from '@/drawings/Artwork';
import { BrandMark } from '@/drawings/BrandMark';
import { asTarget, FocusList, type FocusListProps } from '@/native/list/FocusList';
import { LogoBox } from '@/tv/ui/LogoBox';
import { SectionHeader } from '@/tv/ui/SectionHeader';
import { text, theme, tvMetrics } from '@/tv/ui/theme';

export type Entry = {
  /**
   * Comes back through onOpen and onAction, and the pages look their data up by it, so it has to
   * be unique within a list.
   */
  id: string;
  title: string;
  subtitle?: string | null;
  tag?: { label: string; isGold: boolean } | null;
  /** At the end of the line, like the time that is left. */
  note?: string | null;
  /**
   * Left out, the row has no picture at all. With a url of null the box is still drawn, so the
   * texts keep their place.
   */
  picture?: { url: string | null; isLogo: boolean };
  /** What its button does. */
  action?: string;
};

/**
 * Told from an entry by the presence of the isHeading key, whatever its value, so an Entry must
 * not carry that key.
 */
export type EntryHeading = { id: string; title: string; isHeading: true };

/**
 * The picked props go straight on to FocusList. They are spread first, so the props that EntryList
 * sets itself win.
 */
type EntryListProps = Pick<FocusListProps<Entry>, 'onNeedMore' | 'style' | 'testID'> & {
  entries: readonly (Entry | EntryHeading)[];
  onOpen: (id: string) => void;
  /** OK on the button of an entry. */
  onAction?: (id: string) => void;
};

/** What the user keeps, one under the other, each with its button. */
export function EntryList({ entries, onOpen, onAction, ...list }: EntryListProps) {
  // Place 0 is the entry and place 1 its button, so a line with an action has 2 targets and one
  // without has 1. The map makes new objects at each render; both useClosingRows and the list get
  // what useSameItems returns for them.
  const items = useSameItems(
    entries.map((entry) => ({ ...entry, targets: 'action' in entry && entry.action ? 2 : 1 })),
  );
  useClosingRows(items);
  return (
    <FocusList
      {...list}
      hasTVPreferredFocus
      items={items}
      lineSize={ENTRY_SIZE}
      endInset={tvMetrics.overscanY}
      drawItem={drawEntry}
      onItemSelect={({ id, target }) => (target === 1 ? onAction?.(id) : onOpen(id))}
    />
  );
}

/**
 * The target counts only while the line has the focus. Otherwise the row gets null, which matches
 * neither place, so nothing in it is lit.
 */
const drawEntry = (entry: Entry | EntryHeading, focused: boolean, target: number) =>
  'isHeading' in entry ? (
    <View style={styles.heading}>
      <SectionHeader title={entry.title} />
    </View>
  ) : (
    <EntryRow entry={entry} focusedPart={focused ? target : null} />
  );

/**
 * The entry's part fills the width that the button leaves. A focusedPart of 0 lights the entry
 * with its texts, and 1 lights the button alone. The button's asTarget(1) has to agree with the
 * target that EntryList tests for in onItemSelect.
 */
function EntryRow({ entry, focusedPart }: { entry: Entry; focusedPart: number | null }) {
  const { title, subtitle, tag, note, picture, action } = entry;
  const ink = focusedPart === 0 && styles.ink;
  return (
    <View style={styles.row}>
      <View style={[styles.box, styles.main, focusedPart === 0 && styles.focused]}>
        {picture && <Thumbnail {...picture} name={title} />}
        <View style={styles.texts}>
          <View style={styles.line}>
            <Text numberOfLines={1} style={[styles.title, ink]}>
              {title}
            </Text>
            {tag && (
              <Text style={[styles.tag, tag.isGold && styles.gold, focusedPart === 0 && styles.tagInk]}>
                {tag.label}
              </Text>
            )}
          </View>
          {!!subtitle && (
            <Text numberOfLines={1} style={[styles.subtitle, ink]}>
              {subtitle}
            </Text>
          )}
        </View>
        {!!note && <Text style={[styles.note, ink]}>{note}</Text>}
      </View>
      {action && (
        <View {...asTarget(1)} style={[styles.box, styles.action, focusedPart === 1 && styles.focused]}>
          <Text numberOfLines={1} style={[styles.actionText, focusedPart === 1 && styles.ink]}>
            {action}
          </Text>
        </View>
      )}
    </View>
  );
}

const Thumbnail = ({ url, isLogo, name }: { url: string | null; isLogo: boolean; name: string }) =>
  isLogo ? (
    <View style={styles.logo}>
      <LogoBox url={url} name={name} size={POSTER.height} />
    </View>
  ) : (
    <View style={styles.poster}>
      <Artwork url={cardArtUrl(url, GRID_ART_WIDTH)} instead={<BrandMark size={18} />} />
    </View>
  );

const ROW_HEIGHT = 62;
/**
 * One line with the space below it: 62 + 6 = 68. The history panel sets its height by this, so 3
 * episodes take 204, and 8 take 340 because it stops at 5 lines.
 */
export const ENTRY_SIZE = ROW_HEIGHT + 6;
const POSTER = { width: 36, height: 54 };

const { colors, radius } = theme;

/**
 * The order in a style array counts: tagInk comes after gold, so a gold tag on a focused entry
 * takes the colours of the focus.
 */
const styles = StyleSheet.create({
  heading: { flex: 1, justifyContent: 'flex-end' },
  row: { flexDirection: 'row', gap: 6, height: ROW_HEIGHT },
  box: { alignItems: 'center', borderRadius: radius.md, backgroundColor: colors.control },
  focused: { backgroundColor: colors.focusRing },
  ink: { color: colors.focusInk },
  main: { flex: 1, minWidth: 0, flexDirection: 'row', gap: 14, paddingHorizontal: 8 },
  texts: { flex: 1, minWidth: 0, gap: 3, marginLeft: 4 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  title: { ...text.strong, flexShrink: 1 },
  subtitle: text.small,
  tag: {
    ...text.caption,
    paddingHorizontal: 7,
    borderRadius: radius.pill,
    backgroundColor: colors.control,
    fontWeight: '700',
    lineHeight: 18,
  },
  gold: { color: colors.accent, backgroundColor: colors.accentSoft },
  tagInk: { color: colors.focusInk, backgroundColor: 'rgba(0,0,0,0.1)' },
  note: { ...text.figures, marginHorizontal: 8, color: colors.accent },
  action: { width: 112, justifyContent: 'center', paddingHorizontal: 8 },
  actionText: { ...text.small, fontWeight: '700' },
  logo: { borderRadius: radius.md, backgroundColor: colors.surfaceRaised },
  poster: {
    ...POSTER,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.sm,
    backgroundColor: colors.surfaceRaised,
    overflow: 'hidden',
  },
});
