/*
 * Shows one person: picture, name and life facts at the top, then biography and rails of credits.
 * The caller passes the name along with the id, so the head can be drawn while usePerson is still
 * loading. Once the person is there, Work takes over the lower part and splits the credits into
 * rails, whose cards open the page of a film or series. The backdrop and the back button share a
 * ref to the picture.
 */
import { useMemo, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { PersonDetailDto } from '@/api/contracts/search';
import {
  type CreditRail,
  creditCard,
  creditRails,
  departmentText,
  lifeText,
  usePerson,
} from '@/data/titles/people';
import { LongText } from '@/native/LongText';
import { useRootNav } from '@/phone/shell/routes';
import { Backdrop } from '@/phone/titles/Backdrop';
import { FloatingBack } from '@/phone/titles/FloatingBack';
import { Overview } from '@/phone/titles/Overview';
import { FailedState, LoadingState } from '@/phone/ui/EmptyState';
import { MediaRail } from '@/phone/ui/MediaRail';
import { Poster } from '@/phone/ui/Poster';
import { colors, mradius, mtype, space, text } from '@/phone/ui/theme';

/** A person of film and television, and what they did. Their name is there before all else. */
export function PersonPage({ tmdbId, name }: { tmdbId: number; name: string }) {
  const { t, i18n } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  const { data: person, error, isFetching, refetch } = usePerson(tmdbId);
  const picture = useRef<View>(null);
  const department = departmentText(person?.department ?? null, t);
  // Data comes first, so a person already loaded stays even if a later fetch fails. The failure
  // shows only while no fetch is running; a retry therefore brings back the loading state.
  // FloatingBack stands outside the ScrollView and so doesn't scroll away with the content.
  return (
    <View style={styles.page}>
      <ScrollView
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.content, { paddingBottom: bottom }]}
      >
        <Backdrop ref={picture} posterUrl={person?.profileUrl} />
        <View style={styles.head}>
          <View aria-hidden style={styles.photo}>
            <Poster url={person?.profileUrl} label={name} artWidth={2 * PHOTO.width} />
          </View>
          <View style={styles.facts}>
            <LongText role="heading" lines={3} style={styles.name}>
              {person?.name ?? name}
            </LongText>
            {!!department && <Text style={styles.department}>{department}</Text>}
            {person && (
              <LongText lines={4} style={text.small}>
                {lifeText(person, i18n.language, t)}
              </LongText>
            )}
          </View>
        </View>
        {person ? (
          <Work person={person} />
        ) : error && !isFetching ? (
          <FailedState title={t('tv.detail.loadError')} error={error} onRetry={refetch} />
        ) : (
          <LoadingState label={t('common.loading')} />
        )}
      </ScrollView>
      <FloatingBack picture={picture} />
    </View>
  );
}

/**
 * Mounted only once the person is there, so its hooks needn't handle a missing one.
 */
function Work({ person }: { person: PersonDetailDto }) {
  const { t } = useTranslation();
  const { biography } = person;
  // The 'inlist' rail is left out before the rails are counted: a person with only that rail and
  // no biography gets the text that nothing is known.
  const rails = useMemo(() => creditRails(person).filter(({ id }) => id !== 'inlist'), [person]);
  return (
    <View style={styles.work}>
      {rails.length === 0 && !biography && <Text style={styles.nothing}>{t('person.nothingKnown')}</Text>}
      {!!biography && (
        <View style={styles.biography}>
          <Text role="heading" style={styles.title}>
            {t('person.biography')}
          </Text>
          <Overview>{biography}</Overview>
        </View>
      )}
      {rails.map((rail) => (
        <Credits key={rail.id} rail={rail} />
      ))}
    </View>
  );
}

function Credits({ rail: { titleKey, credits } }: { rail: CreditRail }) {
  const { t } = useTranslation();
  const { push } = useRootNav();
  // Cards keep the order and number of the credits, and `open` relies on it: card 4 has to stand
  // for credits[4]. Filtering or sorting here alone would open the wrong title.
  const cards = useMemo(() => credits.map(creditCard), [credits]);
  const open = (index: number) => {
    const credit = credits[index]!;
    // The whole credit goes along as the parameter, under `film` or `series` depending on the
    // page. Whatever isn't a movie is opened as a series.
    if (credit.kind === 'movie') push('MovieDetail', { film: credit });
    else push('SeriesDetail', { series: credit });
  };
  return <MediaRail title={t(titleKey)} cards={cards} onOpen={open} />;
}

/**
 * Used for the frame and for the requested artwork, which is twice as wide: 2 * 124 = 248.
 */
const PHOTO = { width: 124, height: 165 };

/**
 * The head's negative margin draws it 108 points higher than it would otherwise stand, so that it
 * reaches up into the space above. `minWidth: 0` lets the facts shrink beside the photo, so that a
 * long name wraps and doesn't push the row wider.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bg },
  content: { flexGrow: 1 },
  head: { flexDirection: 'row', alignItems: 'flex-end', marginTop: -108, marginHorizontal: space.md },
  photo: {
    ...PHOTO,
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: mradius.md,
    backgroundColor: colors.surfaceRaised,
    overflow: 'hidden',
  },
  facts: { flex: 1, minWidth: 0, gap: 4, marginLeft: space.md },
  name: { ...text.page, lineHeight: Math.round(1.23 * mtype.hero) },
  department: { ...text.label, color: colors.accent, fontWeight: '700' },
  work: { paddingTop: space.lg },
  nothing: { ...text.small, marginHorizontal: space.md },
  biography: { marginBottom: space.lg },
  title: { ...text.section, marginBottom: space.sm, marginHorizontal: space.md },
});
