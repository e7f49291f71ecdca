/*
 * Draws the head of a page: back button, emblem, title with a line of facts, and an optional
 * action. The middle part is built once as `about`, then put into a `Touchable` with a chevron or,
 * without `onPress`, into a plain `View`. The safe area's top inset is added here, as a margin.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SportIcon } from '@/drawings/SportIcon';
import { LongText } from '@/native/LongText';
import { balancedLines, wholeWords } from '@/native/motion';
import { Touchable } from '@/native/touch/Touchable';
import { ChevronRightIcon } from '@/phone/ui/icons';
import { BackButton } from '@/phone/ui/PageHeader';
import { colors, space, TOUCH, text } from '@/phone/ui/theme';

type PageHeadProps = {
  emblem?: ReactNode;
  title: string;
  /** Its glyph stands before the facts. */
  sport?: string;
  /** Under the title. */
  facts?: readonly (string | null | undefined)[];
  /** Where the title leads. */
  onPress?: () => void;
  /**
   * Stands outside the pressable part, so it keeps its own presses also when the title leads
   * somewhere.
   */
  action?: ReactNode;
};

/** The top of a page about a league, a team or a match. */
export function PageHead({ emblem, title, sport, facts = [], onPress, action }: PageHeadProps) {
  const { top } = useSafeAreaInsets();
  // Null, undefined and empty facts drop out before the join, so no separator is left hanging:
  // `['Spain', null, 'Round 3']` gives `Spain · Round 3`. If none is left the line is empty, and
  // the row below the title is drawn just for a `sport`.
  const line = facts.filter(Boolean).join(' · ');
  const about = (
    <>
      {emblem}
      <View style={styles.texts}>
        <LongText role="heading" lines={2} style={styles.title}>
          {title}
        </LongText>
        {(sport || line) && (
          <View style={styles.facts}>
            {sport && <SportIcon sport={sport} size={16} color={colors.accent} />}
            <LongText lines={2} style={styles.line}>
              {line}
            </LongText>
          </View>
        )}
      </View>
    </>
  );
  return (
    <View style={[styles.head, { marginTop: top + 4 }]}>
      <BackButton />
      {onPress ? (
        <Touchable onPress={onPress} style={styles.about}>
          {about}
          <ChevronRightIcon size={18} color={colors.textSecondary} />
        </Touchable>
      ) : (
        <View style={styles.about}>{about}</View>
      )}
      {action}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { minHeight: 64, flexDirection: 'row', alignItems: 'center', paddingLeft: space.md, paddingRight: 4 },
  about: { flex: 1, minWidth: 0, minHeight: TOUCH, flexDirection: 'row', alignItems: 'center', gap: 10 },
  texts: { flex: 1, minWidth: 0 },
  facts: { flexDirection: 'row', gap: 6 },
  line: { ...text.small, ...balancedLines, flexShrink: 1 },
  title: { ...text.title, ...wholeWords, fontSize: 17, lineHeight: 20 },
});
