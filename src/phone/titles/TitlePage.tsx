/*
 * Lays out the page that films and series share, from an `OpenTitle` and what the caller adds to
 * it. One list scrolls everything: its head holds the picture, title, actions and texts, its items
 * are the episodes, and its last item is the rails of people and of the collection. Where the
 * fetched detail has a value it mostly goes before that of the card, which fills the page until
 * then. The back button and the sheet for choosing a copy lie outside the list, so they don't
 * scroll away.
 */
import { memo, type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { EpisodeDto } from '@/api/contracts/catalog';
import type { SourceDto, TitleDetailDto } from '@/api/contracts/titles';
import { useTraktLook } from '@/data/links/traktLook';
import { buildMetaChips } from '@/data/metaChips';
import { trailersOf } from '@/data/titles/trailers';
import type { OpenTitle } from '@/data/titles/useTitle';
import type { WatchSubject } from '@/data/titles/watchSubject';
import { ScrollList } from '@/native/list/ScrollList';
import { PeopleRail } from '@/phone/person/PeopleRail';
import { showMessage } from '@/phone/shell/Message';
import { useRootNav } from '@/phone/shell/routes';
import { type Choice, ChoiceSheet } from '@/phone/ui/ChoiceSheet';
import { colors, space, text } from '@/phone/ui/theme';
import { Backdrop } from './Backdrop';
import { CollectionRail } from './CollectionRail';
import { Directors } from './Directors';
import { EPISODE_HEIGHT } from './EpisodeRow';
import { FloatingBack } from './FloatingBack';
import { OVERVIEW_HEIGHT, Overview } from './Overview';
import { SourceLine } from './SourceLine';
import { TitleActions, type TitlePlay } from './TitleActions';
import { TitleHead } from './TitleHead';
import { TitleMissing } from './TitleMissing';
import { TrailerButton } from './TrailerButton';
import { WatchedMark } from './WatchedMark';

type TitlePageProps = {
  about: OpenTitle;
  /**
   * Goes into the facts along with the name of the shown copy, or the title's own name while no
   * copy is shown.
   */
  qualityTag?: string | null;
  /** How long a film is, or how many seasons a series has. */
  lengths: readonly (string | false)[];
  isWatched: boolean;
  /**
   * Handed on as it is to the page where the watched marks are managed.
   */
  subject: WatchSubject;
  /** Null while nothing is known that could be played. */
  play: TitlePlay | null;
  /**
   * A text key for a passing message, or null for none. It is shown when the key changes, so the
   * same key twice in a row is told once.
   */
  noteKey: string | null;
  /** Of a series: those of a season, and what stands above them. Null while they are on their way. */
  episodes?: readonly EpisodeDto[] | null;
  /**
   * Must be given wherever `episodes` can hold any, since the list calls it without asking whether
   * it is there.
   */
  drawEpisode?: (episode: EpisodeDto) => ReactNode;
  children?: ReactNode;
};

/** What the pages of films and of series have in common. */
export function TitlePage(props: TitlePageProps) {
  // The default stands in for undefined only. A film leaves `episodes` out and gets an empty list;
  // a series passes null while it waits, and that null stays.
  const { about, qualityTag, lengths, isWatched, subject, play, noteKey, episodes = NONE } = props;
  const { card, listed, detail, copies, shown, name, title, savedAs } = about;
  const { t } = useTranslation();
  const { push } = useRootNav();
  const look = useTraktLook(card.tmdbId);
  // Shared by the picture, which fills it, and the floating back button, which reads from it.
  const picture = useRef<View>(null);
  const [isChoosing, setChoosing] = useState(false);
  useEffect(() => {
    if (noteKey) showMessage(noteKey);
  }, [noteKey]);
  // Ten episodes give eleven items, and a film gives one, the rails. Null gives none at all, so
  // the rails don't appear first only to be pushed down when the episodes come.
  const items = useMemo(() => (episodes ? [...episodes, THE_REST] : []), [episodes]);
  // Only the first trailer is offered; with none this is undefined and the button is left out.
  const [trailer] = trailersOf(detail);
  const facts = buildMetaChips(t, {
    rating: detail?.rating ?? card.rating,
    year: detail?.year ?? card.year,
    quality: { tag: qualityTag, name: shown?.itemName ?? name },
  });
  // Entries of `lengths` that are false or empty are dropped here, so callers can write conditions
  // into the list. Without anything to play, a gap takes the place of the source line. The chosen
  // id is looked up in the same `copies` that the choices were made from, which is why the result
  // is taken as found.
  return (
    <View style={styles.page}>
      <ScrollList
        items={items}
        sizeOf={sizeOf}
        drawItem={(item) => (isEpisode(item) ? props.drawEpisode!(item) : <Rails detail={detail} />)}
        head={
          <>
            <Backdrop
              ref={picture}
              wideUrl={detail?.backdropUrl ?? card.backdropUrl}
              posterUrl={card.posterUrl}
            />
            <TitleHead
              title={title}
              originalTitle={detail?.originalTitle ?? listed?.originalTitle}
              posterUrl={card.posterUrl ?? detail?.posterUrl}
              mark={isWatched && <WatchedMark look={look} size={24} />}
              facts={[...facts, ...lengths.flatMap((label) => (label ? { label } : []))]}
              genres={(detail?.genres ?? ('genres' in card ? card.genres : null) ?? []).slice(0, MAX_GENRES)}
            />
            <TitleActions
              play={play}
              watched={{ isWatched, look, manage: () => push('WatchStateManager', { subject }) }}
              favorite={savedAs}
            />
            {play ? (
              <SourceLine source={shown} count={copies.length} onChange={() => setChoosing(true)} />
            ) : (
              <View style={styles.gap} />
            )}
            <About about={about} />
            {trailer && <TrailerButton title={title} trailer={trailer} />}
            {props.children}
          </>
        }
        label={title}
      />
      <FloatingBack picture={picture} />
      <ChoiceSheet
        isOpen={isChoosing}
        title={t('tv.detail.sourcesTitle')}
        choices={copies.map(copyChoice)}
        selectedId={shown && copyId(shown)}
        onChoose={(id) => about.pick(copies.find((copy) => copyId(copy) === id)!)}
        onClose={() => setChoosing(false)}
      />
    </View>
  );
}

/** Texts that come late have their room, or they would push the episodes away from under a finger. */
function About({ about: { card, listed, kind, answer, detail, isMissing } }: { about: OpenTitle }) {
  // Of the two notes below at most one shows: without a `tmdbId` the title is told to be
  // unmatched, and with one `TitleMissing` may offer a retry, unless `isMissing` rules that out.
  const { t } = useTranslation();
  const overview = detail?.overview ?? listed?.overview;
  // Settled on the first draw and never changed, so the room stays when the text arrives, and also
  // when none does. If a text is there at once, or nothing is loading, no room is held.
  const [isAwaited] = useState(!overview && answer.isLoading);
  return (
    <View style={isAwaited && { minHeight: OVERVIEW_HEIGHT }}>
      {!!overview && <Overview>{overview}</Overview>}
      {card.tmdbId === null && <Text style={styles.note}>{t('tv.detail.unmatched')}</Text>}
      {card.tmdbId !== null && !isMissing && <TitleMissing answer={answer} />}
      {kind === 'movie' && <Directors detail={detail} />}
    </View>
  );
}

/**
 * Memoized because the page draws anew for small things, such as opening the sheet, while `detail`
 * stays the same object.
 */
const Rails = memo(function Rails({ detail }: { detail: TitleDetailDto | undefined }) {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={{ paddingTop: space.lg, paddingBottom: bottom }}>
      <PeopleRail title={t('tv.detail.cast')} people={detail?.cast ?? NOBODY} />
      <CollectionRail collection={detail?.collection} />
    </View>
  );
});

/**
 * One array for all draws, so the rail gets the same `people` while nobody is known.
 */
const NOBODY: TitleDetailDto['cast'] = [];
const MAX_GENRES = 3;
/**
 * Kept outside the component: a new empty array on each draw would make the memo of `items`
 * useless.
 */
const NONE: readonly EpisodeDto[] = [];
/**
 * Told apart from episodes by being this very object, not by its id, so it must never be copied.
 */
const THE_REST = { id: 'the rest' };

const isEpisode = (item: EpisodeDto | typeof THE_REST): item is EpisodeDto => item !== THE_REST;
/**
 * Episode rows share one fixed height. The rails have none that is known beforehand, hence null.
 */
const sizeOf = (item: EpisodeDto | typeof THE_REST) => (isEpisode(item) ? EPISODE_HEIGHT : null);

/** Several lists can number their titles alike. */
const copyId = ({ playlistId, itemId }: SourceDto) => `${playlistId} ${itemId}`;

/**
 * Parts that are missing leave no stray dot: a playlist "Home" without a group and with quality
 * "hd" gives "Home · HD". The space within the id keeps list 1, item 23 apart from list 12, item
 * 3.
 */
const copyChoice = (copy: SourceDto): Choice => ({
  id: copyId(copy),
  label: copy.itemName ?? copy.label,
  detail: [copy.playlistName, copy.groupName, copy.quality?.toUpperCase()].filter(Boolean).join(' · '),
});

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bg },
  gap: { height: space.md },
  note: { ...text.small, marginHorizontal: space.md, fontStyle: 'italic' },
});
