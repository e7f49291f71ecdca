import { Children, isValidElement, type ReactNode } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { colors, mradius, space, text } from './theme';

type SectionProps = {
  title?: string;
  /** Beside the title. */
  value?: string | null;
  /** Below the card. */
  note?: string | null;
  /** How the last change of what is in it went; shown in place of the note. Null as long as there was none. */
  feedbackKey?: string | null;
  /** The lines between rows begin behind their icons. */
  hasIcons?: boolean;
  children: ReactNode;
};

/** A card of settings: rows and blocks with lines between them. */
export const Section = ({ title, value, note, feedbackKey, hasIcons = false, children }: SectionProps) => (
  <View style={styles.section}>
    {!!title && (
      <View style={styles.head}>
        <Text role="heading" style={styles.title}>
          {title}
        </Text>
        {!!value && <Text style={styles.value}>{value}</Text>}
      </View>
    )}
    <View style={styles.card}>
      {Children.toArray(children).map((part, i) => (
        <View key={isValidElement(part) ? part.key : i}>
          {i > 0 && <View style={[styles.line, hasIcons && styles.behindIcons]} />}
          {part}
        </View>
      ))}
    </View>
    <Note note={note} feedbackKey={feedbackKey} />
  </View>
);

/** The feedback takes no room of its own: it lies over the note, or between two cards, and nothing moves. */
export function Note({ note, feedbackKey }: Pick<SectionProps, 'note' | 'feedbackKey'>) {
  const { t } = useTranslation();
  return (
    <View style={[styles.note, !!note && styles.below]}>
      {!!note && (
        <Text aria-hidden={!!feedbackKey} style={[text.small, !!feedbackKey && styles.hidden]}>
          {note}
        </Text>
      )}
      {feedbackKey && (
        <Text
          role="status"
          style={[styles.feedback, feedbackKey === 'settings.saved' ? styles.saved : text.error]}
        >
          {t(feedbackKey)}
        </Text>
      )}
    </View>
  );
}

/** Free content of a card, like a form. */
export const Block = ({ children }: { children: ReactNode }) => <View style={styles.block}>{children}</View>;

export const ICON_TILE = 30;

const styles = StyleSheet.create({
  section: { marginBottom: space.lg },
  head: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    marginBottom: space.sm,
    paddingHorizontal: space.md,
  },
  title: { ...text.kicker, flexShrink: 1 },
  value: { ...text.caption, marginLeft: space.sm },
  card: {
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: mradius.lg,
    backgroundColor: colors.surface,
    overflow: 'hidden',
  },
  line: { height: StyleSheet.hairlineWidth, backgroundColor: colors.outline },
  behindIcons: { marginLeft: space.md + ICON_TILE + 12 },
  note: { paddingHorizontal: space.md },
  below: { marginTop: space.sm },
  hidden: { opacity: 0 },
  feedback: { ...text.small, position: 'absolute', top: 2, left: space.md, right: space.md },
  saved: { color: colors.success },
  block: { gap: 14, padding: space.md },
});
