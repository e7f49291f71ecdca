/*
 * Turns the different things home can focus, from films and series to channels, resumed items and
 * matches, into one model for the billboard. The shape of the model steers what happens next:
 * `enrich` makes the billboard fetch a title's details, `channel` makes it read the guide, and a
 * given `meta` keeps it from building chips. Nothing is fetched here; texts and clock times are
 * worked out from the arguments.
 */
import type { TFunction } from 'i18next';
import type { ResumeEntry } from '@/api/contracts/home';
import { qualityBadgeFor } from '@/api/contracts/quality';
import { parseRef } from '@/api/contracts/refs';
import type { FixtureCardDto } from '@/api/contracts/sports';
import { clockText, otherDayText } from '@/data/clockText';
import type { HomeItem } from '@/data/home/homeModel';
import type { MetaChip } from '@/data/metaChips';
import { fixtureStatus, hasScore, isLive, isSingleEvent, sportLabel } from '@/data/sports/sports';
import { minutesLeft } from '@/data/titles/progress';
import type { TitleRef } from '@/data/titles/titleDetails';
import { titleNameOf } from '@/data/titles/titleName';

/** What a focused card tells the billboard. */
export type HeroModel = {
  /** Of home's shelves, by which it is found again when they come anew. */
  card?: { shelfId: string; id: string };
  /**
   * May be empty, as it is for matches.
   */
  kicker: string;
  title: string;
  originalTitle?: string | null;
  /**
   * Null where there is no picture; the billboard then looks for one in the title's details.
   */
  art: string | null;
  isLogo?: boolean;
  /** Only a poster: the title's details may bring something wider. */
  isStandIn?: boolean;
  /** Ready chips; without them they are made of the facts below. */
  meta?: readonly MetaChip[];
  overview?: string | null;
  genres?: readonly string[] | null;
  rating?: number | null;
  year?: number | null;
  /**
   * Becomes the quality chip, unless `meta` is given.
   */
  badge?: string | null;
  /** The service knows more of this title. */
  enrich?: TitleRef | null;
  /** Shows what is on. */
  channel?: { playlistId: string; extId: string };
};

export function heroOf(item: HomeItem, kicker: string, t: TFunction): HeroModel {
  switch (item.type) {
    case 'movie':
    case 'series': {
      const { name, canonicalTitle, originalTitle, backdropUrl, posterUrl, tmdbId } = item.data;
      // A film's badge can come from its tag, file type or name; for a series only the name is
      // passed.
      const badge =
        item.type === 'movie'
          ? qualityBadgeFor({ tag: item.data.qualityTag, containerExt: item.data.containerExt, name })
          : qualityBadgeFor({ name });
      // With a canonical title the item's own facts are used and nothing is fetched. Without one,
      // a tmdbId is enough to ask for the details, and with neither the card stays as it is.
      const isIdentified = !!canonicalTitle;
      return {
        ...factsOf(item.data),
        kicker,
        badge,
        title: titleNameOf(item.data),
        originalTitle: isIdentified && originalTitle !== canonicalTitle ? originalTitle : null,
        art: backdropUrl ?? posterUrl,
        isStandIn: !backdropUrl,
        enrich: isIdentified || tmdbId === null ? null : { kind: item.type, tmdbId },
      };
    }
    case 'tmdbMovie':
    case 'tmdbSeries': {
      const { title, originalTitle, backdropUrl, posterUrl, qualityTag, tmdbId, overview } = item.data;
      const kind = item.type === 'tmdbMovie' ? 'movie' : 'series';
      // These have their title already, so details are fetched only where the overview is missing
      // or empty.
      return {
        ...factsOf(item.data),
        kicker,
        title,
        originalTitle,
        badge: qualityBadgeFor({ tag: qualityTag }),
        art: backdropUrl ?? posterUrl,
        isStandIn: !backdropUrl,
        enrich: overview ? null : { kind, tmdbId },
      };
    }
    case 'channel': {
      const { name, logoUrl, playlistId, extId } = item.data;
      // The empty meta is deliberate: left out, the billboard would build chips. What is on takes
      // the place of the overview.
      return { kicker, title: name, art: logoUrl, isLogo: true, meta: [], channel: { playlistId, extId } };
    }
    case 'resume':
      return resumeHero(item.data, kicker, t);
  }
}

/**
 * Picks these four by name, so that spreading the result doesn't carry the item's other fields
 * into the model.
 */
const factsOf = ({
  overview,
  genres,
  rating,
  year,
}: Pick<HeroModel, 'overview' | 'genres' | 'rating' | 'year'>) => ({ overview, genres, rating, year });

function resumeHero(entry: ResumeEntry, kicker: string, t: TFunction): HeroModel {
  const { title, subtitle, imageUrl: art, kind, playRef } = entry;
  if (kind === 'live') {
    // Both ids are needed to find the guide. If either is missing, the channel shows its name and
    // logo without a programme.
    const { playlistId, extId } = playRef ?? {};
    const channel = playlistId && extId ? { playlistId, extId } : undefined;
    return { kicker, title, art, isLogo: true, meta: [], channel };
  }
  const minutes = minutesLeft(entry);
  // Null means that the time left isn't known, while 0 still gets a label. An empty subtitle is
  // dropped with the nulls below.
  const labels = [subtitle, minutes === null ? null : t('tv.home.minutesLeft', { count: minutes })];
  const meta = labels.flatMap((label) => (label ? [{ label }] : []));
  return { kicker, title, art, meta, enrich: titleRefOf(entry.canonicalRef) };
}

/**
 * An episode leads to its series, since that is what the details are asked for. References without
 * a tmdbId give null, and nothing is fetched.
 */
function titleRefOf(canonicalRef: string): TitleRef | null {
  const ref = parseRef(canonicalRef);
  if (ref?.type === 'title' && 'tmdbId' in ref.title) return { kind: 'movie', tmdbId: ref.title.tmdbId };
  return ref?.type === 'episode' && 'tmdbId' in ref.series
    ? { kind: 'series', tmdbId: ref.series.tmdbId }
    : null;
}

export function fixtureHero(fixture: FixtureCardDto, language: string, t: TFunction, now: number): HeroModel {
  const { homeTeam, awayTeam, scoreHome, scoreAway, startUtc, state } = fixture;
  const live = isLive(fixture);
  const status = fixtureStatus(fixture, t);
  // Reads like "day · time", or just the time when there is no text for another day.
  const kickoff = [otherDayText(startUtc, now, language, t), clockText(startUtc)].filter(Boolean).join(' · ');
  // A live match gives league, score and live chip. One that hasn't started gives league and
  // kickoff. One that is over gives league, kickoff and score, and its status goes to the overview
  // instead.
  const meta: MetaChip[] = [
    { label: fixture.leagueName || sportLabel(t, fixture.sport) },
    ...(live ? [] : [{ label: kickoff }]),
    ...(hasScore(fixture) ? [{ label: `${scoreHome} – ${scoreAway}` }] : []),
    ...(live ? [{ label: status || t('matchday.stateLive'), tone: 'live' as const }] : []),
  ];
  // Carries no `card`, so home doesn't look for it among the shelves when they come anew. Chips
  // with an empty label are dropped.
  return {
    kicker: '',
    title: isSingleEvent(fixture) ? homeTeam : `${homeTeam} — ${awayTeam}`,
    art: fixture.leagueLogo ?? null,
    isLogo: true,
    meta: meta.filter(({ label }) => label),
    overview: live || state === 'NS' ? null : status,
  };
}
