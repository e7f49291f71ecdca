/*
 * Shows one person by id: portrait, facts, biography and rails of their titles. The outer
 * component turns the query into a page, a loading message or an error with retry, and mounts the
 * inner one once there is data, so the inner hooks can count on a person. The rails then steer the
 * focus: with rails the first one asks for it, without them the biography does, and with neither a
 * bare focus holder is drawn, so that the page still has a place for it.
 */
import { useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { PersonDetailDto } from '@/api/contracts/search';
import { artUrl } from '@/data/images/images';
import { titlePage } from '@/data/itemPage';
import { creditCard, creditRails, departmentText, lifeText, usePerson } from '@/data/titles/people';
import { shownWhole } from '@/native/focus/scrollIntoSight';
import { LongText } from '@/native/LongText';
import { openItemPage } from '@/tv/shell/shell';
import { FocusPressable } from '@/tv/ui/FocusPressable';
import { MediaRail } from '@/tv/ui/MediaRail';
import { GapAboveRails, RailPage } from '@/tv/ui/RailPage';
import { FocusHolder, StateMessage } from '@/tv/ui/StateMessage';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import { Portrait } from './PeopleRails';

/**
 * The cap holds per rail, not per page: a rail of 60 credits gets 24 cards. They are cut from the
 * front, so card i still belongs to credits[i].
 */
const MAX_CREDITS = 24;

/** A person of film and television, and the first of their titles. */
export function PersonPage({ id, name }: { id: number; name: string }) {
  const { t } = useTranslation();
  const { data: person, isError, refetch } = usePerson(id);
  // Data is tested before the error, so a person already held stays on screen even if a later
  // fetch fails.
  if (person) return <Person person={person} />;
  if (!isError) return <StateMessage loading message={name} />;
  const retry = { label: t('common.retry'), onPress: () => void refetch() };
  return <StateMessage message={t('tv.detail.loadError')} retry={retry} />;
}

function Person({ person }: { person: PersonDetailDto }) {
  const { t, i18n } = useTranslation();
  const { name, department, profileUrl, biography } = person;
  // The full credits stay beside their cards because the select handler looks up the credit by the
  // index of the card. Sorting or filtering the cards alone would open the wrong title.
  const rails = useMemo(
    () =>
      creditRails(person).map((rail) => ({
        ...rail,
        cards: rail.credits.slice(0, MAX_CREDITS).map(creditCard),
      })),
    [person],
  );
  // May be empty. The check against '' below keeps a bare string from becoming a child of a View,
  // which React Native does not accept outside Text.
  const life = lifeText(person, i18n.language, t);
  const departmentLine = departmentText(department, t);
  return (
    <RailPage>
      <View {...shownWhole} style={styles.head}>
        <View style={styles.portrait}>
          <Portrait name={name} url={artUrl(profileUrl)} />
        </View>
        <View style={styles.facts}>
          <LongText lines={2} style={styles.name}>
            {name}
          </LongText>
          {departmentLine && <Text style={styles.department}>{departmentLine}</Text>}
          {life !== '' && (
            <Text numberOfLines={2} style={text.small}>
              {life}
            </Text>
          )}
          {rails.length === 0 && !biography && <Text style={text.small}>{t('person.nothingKnown')}</Text>}
          {!!biography && <Biography biography={biography} autoFocus={rails.length === 0} />}
        </View>
      </View>
      {rails.length === 0 && !biography && <FocusHolder />}
      <GapAboveRails />
      {rails.map(({ id, titleKey, credits, cards }, i) => (
        <MediaRail
          key={id}
          title={t(titleKey)}
          items={cards}
          inset={tvMetrics.overscanX}
          hasTVPreferredFocus={i === 0}
          onItemSelect={({ index }) => openItemPage(titlePage(credits[index]!.kind, credits[index]!))}
          testID={id}
        />
      ))}
    </RailPage>
  );
}

/**
 * With a line height of 19 and a padding of 6 above and below, a long biography folds to 4 × 19 +
 * 12 = 88.
 */
const FOLDED_LINES = 4;

/** Folded to some lines; OK shows the rest. */
function Biography({ biography, autoFocus }: { biography: string; autoFocus: boolean }) {
  // Each press flips it, and an undefined line limit lifts the fold.
  const [isWhole, setWhole] = useState(false);
  return (
    <FocusPressable
      autoFocus={autoFocus}
      scaleTo={1}
      onPress={() => setWhole(!isWhole)}
      style={styles.biography}
      testID="biography"
    >
      <View style={styles.biographyBox}>
        <Text numberOfLines={isWhole ? undefined : FOLDED_LINES} style={styles.biographyText}>
          {biography}
        </Text>
      </View>
    </FocusPressable>
  );
}

const styles = StyleSheet.create({
  head: {
    flexDirection: 'row',
    gap: theme.spacing.lg,
    marginBottom: theme.spacing.sm,
    paddingTop: tvMetrics.overscanY,
    paddingHorizontal: tvMetrics.overscanX,
  },
  portrait: {
    width: 112,
    height: 168,
    borderRadius: theme.radius.lg,
    backgroundColor: theme.colors.surfaceRaised,
    overflow: 'hidden',
  },
  facts: { flex: 1, maxWidth: 620, gap: 4 },
  name: text.hero,
  department: { ...text.strong, color: theme.colors.accent },
  biography: { marginTop: 4, marginLeft: -8 },
  biographyBox: { padding: 6 },
  biographyText: { ...text.small, lineHeight: 19 },
});
