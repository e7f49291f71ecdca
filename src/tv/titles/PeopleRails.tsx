/*
 * Shows cast and directors as rails of round portraits, and opens a person's page on selection.
 * PeopleRails brings both groups into the same Person shape, and PeopleRail cuts, numbers and
 * draws them. Portrait falls back to the first letter of the trimmed name, taken by code point so
 * that a character outside the basic range is not split, or to a question mark for an empty name.
 */
import { useEffect, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { TitleDetailDto } from '@/api/contracts/titles';
import { warmRawImages } from '@/data/images/imageWarming';
import { Artwork } from '@/drawings/Artwork';
import { SpringView } from '@/native/focus/SpringView';
import { openPage } from '@/tv/shell/shell';
import { Rail } from '@/tv/ui/Rail';
import { text, theme, tvMetrics } from '@/tv/ui/theme';

/**
 * Only the name is certain. The rest may be missing, as for directors who are known by name alone.
 */
type Person = {
  name: string;
  character?: string | null;
  profileUrl?: string | null;
  /**
   * Without it the person is shown but has no page to open.
   */
  tmdbId?: number | null;
};

const MAX_PEOPLE = 20;
/**
 * Fewer than the 20 shown, so the portraits further along are left to load when they are drawn.
 */
const WARMED = 12;
/**
 * The gap is added to the width to get the rail's step: 84 + 16 = 100 from one card to the next.
 */
const CARD = { width: 84, gap: 16, height: 124 };

/** Who plays in a title, and who made it. */
export function PeopleRails({ detail }: { detail: TitleDetailDto | undefined }) {
  const { t } = useTranslation();
  const directors = directorsOf(detail);
  return (
    <>
      <PeopleRail title={t('tv.detail.cast')} people={detail?.cast ?? NOBODY} />
      <PeopleRail
        title={t(directors.length > 1 ? 'tv.detail.directorMany' : 'tv.detail.directorOne')}
        people={directors}
      />
    </>
  );
}

/**
 * One shared array instead of a new [] on each render, which would make the memo and the image
 * effect in PeopleRail run again every time.
 */
const NOBODY: readonly Person[] = [];

type PeopleRailProps = {
  title: string;
  people: readonly Person[];
  /** Before a page opens. */
  onOpen?: () => void;
};

/** Faces; each that is known opens its own page. */
export function PeopleRail({ title, people, onOpen }: PeopleRailProps) {
  // The position is the id, because tmdbId can be missing and the same person can appear twice,
  // for example in two roles.
  const items = useMemo(
    () => people.slice(0, MAX_PEOPLE).map((person, i) => ({ ...person, id: `${i}` })),
    [people],
  );
  // Depends on the memoised items, so the images are requested again only when the people change.
  useEffect(() => warmRawImages(items.slice(0, WARMED).map(({ profileUrl }) => profileUrl)), [items]);
  return (
    <Rail
      title={title}
      items={items}
      inset={tvMetrics.overscanX}
      lineSize={CARD.width + CARD.gap}
      height={CARD.height}
      drawItem={drawPerson}
      onItemSelect={({ index }) => {
        const { tmdbId, name } = items[index]!;
        // Leaves before onOpen, so the caller is not told about a page that will not open.
        if (!tmdbId) return;
        onOpen?.();
        openPage('person', { id: tmdbId, name });
      }}
      testID={title}
    />
  );
}

/** Some answers only have their names. */
const directorsOf = (detail: TitleDetailDto | undefined): readonly Person[] =>
  detail?.directorsDetailed ?? detail?.directors.map((name) => ({ name })) ?? NOBODY;

/**
 * A wrapper with the signature that the rail calls; the card itself stays an ordinary component.
 */
const drawPerson = (person: Person, focused: boolean) => <PersonCard person={person} focused={focused} />;

function PersonCard({ person, focused }: { person: Person; focused: boolean }) {
  const { name, character, profileUrl } = person;
  return (
    <SpringView scale={focused ? theme.focus.cardScale : 1} style={styles.card}>
      <View style={[styles.frame, focused && styles.focusedFrame]}>
        <Portrait name={name} url={profileUrl} />
      </View>
      <Text numberOfLines={1} style={[styles.name, focused && styles.focusedName]}>
        {name}
      </Text>
      {!!character && (
        <Text numberOfLines={1} style={styles.character}>
          {character}
        </Text>
      )}
    </SpringView>
  );
}

/** The picture, or the first letter of the name where there is none. Fills its frame. */
export const Portrait = ({ name, url }: { name: string; url?: string | null }) => (
  <Artwork
    url={url}
    instead={
      <View style={styles.missing}>
        <Text style={styles.letter}>{[...name.trim()][0]?.toUpperCase() ?? '?'}</Text>
      </View>
    }
  />
);

const { colors } = theme;
/**
 * The picture's own size. React Native counts the border into the width, so the frame adds the
 * ring on both sides to keep the full 64 for the face. The ring is always there and merely
 * transparent without focus, so gaining the focus moves nothing.
 */
const FACE = 64;

const styles = StyleSheet.create({
  card: { width: CARD.width, alignItems: 'center', paddingTop: 4 },
  frame: {
    width: FACE + 2 * theme.focus.ringWidth,
    height: FACE + 2 * theme.focus.ringWidth,
    borderWidth: theme.focus.ringWidth,
    borderColor: 'transparent',
    borderRadius: theme.radius.pill,
    backgroundColor: colors.surfaceRaised,
    overflow: 'hidden',
  },
  focusedFrame: { borderColor: colors.focusRing },
  missing: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  letter: { ...text.page, color: colors.textSecondary },
  name: { ...text.caption, maxWidth: '100%', marginTop: 6, fontWeight: '600' },
  focusedName: { color: colors.textPrimary },
  character: { ...text.caption, maxWidth: '100%', opacity: 0.75 },
});
