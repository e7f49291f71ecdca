/*
 * Lays out the page of a title: art, texts and buttons in a head of fixed height, and the rails
 * below. It has no state and fetches nothing; callers pass ready texts and nodes, and what is
 * empty is left out. The head is filled from its bottom edge, so texts that arrive late push
 * upwards and the buttons keep their place.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { MetaChip } from '@/data/metaChips';
import { shownWhole } from '@/native/focus/scrollIntoSight';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { LongText } from '@/native/LongText';
import { HeroArt } from '@/tv/ui/HeroArt';
import { MetaRow } from '@/tv/ui/MetaRow';
import { RailPage } from '@/tv/ui/RailPage';
import { text, theme, tvMetrics } from '@/tv/ui/theme';

type TitleFrameProps = {
  title: string;
  /**
   * Shown only if it differs from the title, so a film in its own language doesn't carry the same
   * name twice.
   */
  originalTitle?: string | null;
  /** Beside the title. */
  mark?: ReactNode;
  art: string | null;
  /** Only a poster, which a wide place would cut. */
  isPoster: boolean;
  facts: readonly MetaChip[];
  credits?: string | false | null;
  overview?: string | null;
  /** The overview is to come: its room is there, so that the title doesn't move. */
  isAwaited: boolean;
  /**
   * Falsy entries are skipped, so callers can write their conditions inline. The text is also the
   * React key, so two notes shown together must differ.
   */
  notes: readonly (string | null | false | undefined)[];
  /**
   * Drawn inside a focus guide that holds the focus when the user presses up, as there is nothing
   * to select above.
   */
  actions: ReactNode;
  /** The rails. */
  children: ReactNode;
};

/** The page of a film or a series. Its buttons stand still while the texts above them arrive. */
export function TitleFrame(props: TitleFrameProps) {
  const { title, originalTitle, mark, art, isPoster, facts, credits, overview, isAwaited } = props;
  return (
    <RailPage>
      <View {...shownWhole} style={styles.head}>
        <HeroArt artKey="title" url={art} look={isPoster ? 'poster' : 'wide'} />
        <View style={styles.copy}>
          <View style={styles.titleRow}>
            <LongText lines={2} style={styles.title}>
              {title}
            </LongText>
            {mark}
          </View>
          {!!originalTitle && originalTitle !== title && (
            <Text numberOfLines={1} style={styles.originalTitle}>
              {originalTitle}
            </Text>
          )}
          {facts.length > 0 && <MetaRow items={facts} />}
          {!!credits && (
            <Text numberOfLines={1} style={text.caption}>
              {credits}
            </Text>
          )}
          {(!!overview || isAwaited) && (
            <Text numberOfLines={3} style={styles.overview}>
              {overview}
            </Text>
          )}
          {props.notes.map(
            (note) =>
              note && (
                <Text key={note} style={styles.note}>
                  {note}
                </Text>
              ),
          )}
        </View>
        <TVFocusGuideView autoFocus trapFocusUp style={styles.actions}>
          {props.actions}
        </TVFocusGuideView>
      </View>
      {props.children}
    </RailPage>
  );
}

/**
 * The room for texts and buttons together. A second title line adds 31 to the texts, taken from
 * the free space above them.
 */
const HEAD_HEIGHT = 324;

/**
 * The texts end at 544 from the left whatever the inset: with one of 40 they are 504 wide. The
 * overview reserves 3 × 19 = 57, its full three lines. The actions start a ring's width further
 * left, which SourceLine adds back, so its path lines up with the texts above.
 */
const styles = StyleSheet.create({
  head: { height: HEAD_HEIGHT, justifyContent: 'flex-end', marginBottom: theme.spacing.md },
  copy: { maxWidth: 544 - tvMetrics.overscanX, marginLeft: tvMetrics.overscanX, gap: 4 },
  titleRow: { flexDirection: 'row', alignItems: 'flex-start', gap: 10 },
  title: { ...text.detailTitle, flexShrink: 1, lineHeight: 31 },
  originalTitle: text.caption,
  overview: { ...text.small, minHeight: 57, lineHeight: 19 },
  note: { ...text.caption, fontStyle: 'italic' },
  actions: { marginTop: theme.spacing.sm, marginLeft: tvMetrics.overscanX - theme.focus.ringWidth },
});
