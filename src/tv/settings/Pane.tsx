/*
 * Gives settings panes their common parts: a titled card, a labelled row and a set of buttons for
 * picking one value. A pane puts rows straight into a card with `hasRows` and passes values and
 * callbacks down, since nothing here keeps state. The styles are exported too, so that panes can
 * draw notes, errors and inner boxes to match.
 */
import { Children, Fragment, isValidElement, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';

type PaneSectionProps = {
  title?: string;
  /**
   * Null, undefined and an empty string draw nothing, so a caller can pass `feedbackKey &&
   * t(feedbackKey)` as it is.
   */
  footer?: string | null;
  /** It consists of rows, with lines between them. */
  hasRows?: boolean;
  /**
   * With `hasRows`, `Children.toArray` drops null, undefined and booleans before the lines are
   * placed: a row, `false` and a row give two rows and one line. An element that renders nothing
   * still counts as a row and gets its line.
   */
  children: ReactNode;
};

/** A titled card of settings, with a line of explanation or of how the last change went below it. */
export const PaneSection = ({ title, footer, hasRows = false, children }: PaneSectionProps) => (
  <View style={paneStyles.section}>
    {!!title && <Text style={paneStyles.title}>{title}</Text>}
    <View style={paneStyles.card}>
      {hasRows
        ? Children.toArray(children).map((row, i) => (
            <Fragment key={isValidElement(row) ? row.key : i}>
              {i > 0 && <View style={paneStyles.line} />}
              {row}
            </Fragment>
          ))
        : children}
    </View>
    {!!footer && <Text style={paneStyles.footer}>{footer}</Text>}
  </View>
);

type PaneRowProps = { label: string; hint?: string | null; children: ReactNode };

export const PaneRow = ({ label, hint, children }: PaneRowProps) => (
  <View style={paneStyles.row}>
    <View style={paneStyles.rowTexts}>
      <Text style={text.strong}>{label}</Text>
      {!!hint && <Text style={text.caption}>{hint}</Text>}
    </View>
    {children}
  </View>
);

/**
 * Each `value` is also the React key of its button, so it may occur just once in `options`.
 */
type ChoiceProps<Value> = {
  options: readonly { value: Value; label: string }[];
  value: Value;
  /**
   * Called on every press, even for the option that is already selected.
   */
  onChoose: (value: Value) => void;
};

/** Some words to choose one of. */
export const Choice = <Value extends string | number>({ options, value, onChoose }: ChoiceProps<Value>) => (
  <View style={paneStyles.buttons}>
    {options.map((option) => (
      <TvButton
        key={option.value}
        kind="ghost"
        size="compact"
        selected={option.value === value}
        label={option.label}
        onSelect={() => onChoose(option.value)}
      />
    ))}
  </View>
);

const { colors, radius, spacing } = theme;

export const paneStyles = StyleSheet.create({
  section: { maxWidth: 620, marginBottom: spacing.lg },
  title: { ...text.kicker, marginBottom: spacing.sm },
  card: {
    gap: spacing.sm,
    padding: 14,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.outline,
    borderRadius: radius.md,
    backgroundColor: colors.surface,
  },
  line: { height: StyleSheet.hairlineWidth, backgroundColor: colors.outline },
  footer: { ...text.caption, marginTop: spacing.sm, lineHeight: 17 },
  row: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  rowTexts: { flex: 1, gap: 2 },
  buttons: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', gap: 4 },
  info: { ...text.small, lineHeight: 19 },
  error: { ...text.small, color: colors.danger },
  beside: { flexDirection: 'row', gap: spacing.lg },
  grows: { flex: 1, gap: spacing.sm },
  box: { gap: spacing.sm, padding: 14, borderRadius: radius.md, backgroundColor: colors.surfaceRaised },
});
