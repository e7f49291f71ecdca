/*
 * Builds the ordered list of preview cards for a match from its details and from the channels,
 * sessions and broadcasters around it. Each part is checked for content first and pushed only if
 * there is some, so the order of the pushes is the order of the cards. The card about broadcasters
 * is appended in any case. Lists are cut to small maximums here.
 */
import type { i18n } from 'i18next';
import type { ChannelSuggestionDto, FixtureCardDto, FixtureDetailDto } from '@/api/contracts/sports';
import { weekdayText } from '@/data/clockText';
import { trailerThumb } from '@/data/titles/trailers';
import type { broadcastSummary } from './broadcasters';
import { youtubeKey } from './highlights';
import { eventsOf, shortNames } from './match';
import { type EventKind, eventKind, eventLabel, eventMinute } from './matchEvents';
import { pickStats, statLabel, statText } from './matchStats';
import { isInMatch, tablePreview } from './standings';

export type InfoCardId =
  'summary' | 'detail' | 'stats' | 'lineups' | 'standings' | 'sessions' | 'library' | 'official';

/**
 * `isGold` marks goals among the events and the rows of the table that `isInMatch` accepts.
 */
export type InfoCardLine = { glyph?: EventKind; text: string; trail?: string; isGold?: boolean };

/** A part of what is known of a match; pressed, it shows the whole. */
export type InfoCardItem = {
  id: InfoCardId;
  label: string;
  /**
   * The full number, even where `lines` or `channels` hold only the first few.
   */
  count?: number;
  imageUrl?: string | null;
  lines?: readonly InfoCardLine[];
  stats?: readonly { name: string; home: string; away: string }[];
  channels?: readonly Pick<ChannelSuggestionDto, 'channelId' | 'channelName' | 'logoUrl'>[];
};

type Around = {
  channels: readonly ChannelSuggestionDto[];
  sessions: readonly FixtureCardDto[];
  /** Null until the broadcasters are known. */
  broadcast: ReturnType<typeof broadcastSummary> | null;
};

const MAX_EVENTS = 2;
const MAX_SESSIONS = 3;
const MAX_LOGOS = 4;

/** Only what there is. Where to watch is always there. */
export function infoCards(
  match: FixtureDetailDto,
  around: Around,
  { t, language }: Pick<i18n, 't' | 'language'>,
): InfoCardItem[] {
  const { highlightUrl, statistics, lineups, standings, coverage } = match;
  const { channels, sessions, broadcast } = around;
  const cards: InfoCardItem[] = [];

  // A link that isn't to YouTube gives null here: the card still appears, but without a picture.
  const video = youtubeKey(highlightUrl);
  if (highlightUrl)
    cards.push({ id: 'summary', label: t('matchday.cardSummary'), imageUrl: video && trailerThumb(video) });

  // The last two, latest first: of events 1, 2, 3 this leaves 3, 2. `slice` makes a copy, so
  // `reverse` doesn't turn round the array that `eventsOf` returned.
  const events = eventsOf(match).slice(-MAX_EVENTS).reverse();
  if (events.length > 0) {
    const lines = events.map((event): InfoCardLine => {
      const glyph = eventKind(event.type);
      const label = eventLabel(event.type, t);
      // For `nogoal` the label stands even if the player is known; for other kinds the player's
      // name wins, and the label fills in when it is missing or empty.
      const text = glyph === 'nogoal' ? label : event.player || label;
      return { glyph, text, trail: eventMinute(event), isGold: glyph === 'goal' };
    });
    cards.push({ id: 'detail', label: t('matchday.cardDetail'), lines });
  }

  const stats = pickStats(statistics).map((name) => ({
    name: statLabel(name, t),
    home: statText(statistics[name]?.home),
    away: statText(statistics[name]?.away),
  }));
  if (stats.length > 0) cards.push({ id: 'stats', label: t('matchday.tab_stats'), stats });

  if (lineups.home || lineups.away) cards.push({ id: 'lineups', label: t('matchday.tab_lineups') });

  // A table with rows is still left out unless `coverage.standings` is set.
  if (coverage.standings && standings && standings.length > 0) {
    const lines = tablePreview(standings, match).map(
      (row): InfoCardLine => ({
        text: `${row.rank}  ${row.team}`,
        trail: `${row.points}`,
        isGold: isInMatch(row, match),
      }),
    );
    cards.push({ id: 'standings', label: t('matchday.tab_standings'), lines });
  }

  if (sessions.length > 0) {
    // The match's own name takes part in the shortening and is then dropped by `slice(1)`, so that
    // `names[i]` belongs to `sessions[i]`. This relies on `shortNames` returning one name for each
    // given, in the same order.
    const names = shortNames([match, ...sessions].map(({ homeTeam }) => homeTeam)).slice(1);
    const lines = sessions
      .slice(0, MAX_SESSIONS)
      .map(({ startUtc }, i): InfoCardLine => ({ text: names[i]!, trail: weekdayText(startUtc, language) }));
    cards.push({ id: 'sessions', label: t('matchday.upcomingSessions'), count: sessions.length, lines });
  }

  if (channels.length > 0)
    cards.push({
      id: 'library',
      label: t('matchday.bcMine'),
      count: channels.length,
      channels: channels.slice(0, MAX_LOGOS),
    });

  // While `broadcast` is null, the card shows a general text and has no count. Afterwards it shows
  // the flags on one line and the number of countries on the next, and counts stations.
  const lines = broadcast
    ? [
        { text: broadcast.flags.join(' ') },
        { text: t('matchday.bcCountryCount', { count: broadcast.countries }) },
      ]
    : [{ text: t('matchday.bcBrowseAll') }];
  return [...cards, { id: 'official', label: t('matchday.bcSheetOpen'), count: broadcast?.stations, lines }];
}
