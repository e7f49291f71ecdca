import type { ChannelDto, MovieCardDto, SeriesCardDto } from '../../src/api/contracts/catalog';
import type { ShelfItem } from '../../src/api/contracts/home';
import { pickBestCopy } from '../../src/api/contracts/quality';
import { parseRef } from '../../src/api/contracts/refs';
import type { TitleKind } from '../../src/api/contracts/titles';
import { preferencesOf } from '../preferences';
import type { Owner, Service } from '../service';
import { type ItemKind, parseItemId, searchForm } from './catalog';
import { playlistIdsOf, playlistsOf } from './playlists';

type CardOf = { l: ChannelDto; m: MovieCardDto; s: SeriesCardDto };
type Row = { json: string; isAdult: 0 | 1 };

const KIND_OF = { movie: 'm', series: 's' } as const;

/** The app can't know the adult categories of playlists that it hasn't loaded, so each card says it. */
const CARDS = `select json, (playlistId, categoryId) in (select playlistId, categoryId from adultCategories) as isAdult
  from items`;

/** Takes the owner's `adultMode`. What is hidden only afterwards has taken the places of others. */
const IF_SHOWN = `and (? <> 'hidden' or not coalesce(isAdult or json ->> 'adult', 0))`;

function cardOf<Card>({ json, isAdult }: Row): Card {
  const card = JSON.parse(json);
  if (isAdult) card.adult = true;
  return card;
}

/** An item of one of the playlists. */
export function itemCard<Kind extends ItemKind>(
  service: Service,
  playlistId: string,
  kind: Kind,
  extId: string,
): CardOf[Kind] | null {
  const row = service.library
    .prepare<[string, string, string], Row>(`${CARDS} where playlistId = ? and kind = ? and extId = ?`)
    .get(playlistId, kind, extId);
  return row ? cardOf<CardOf[Kind]>(row) : null;
}

/** By `<playlistId>:<extId>`, in the owner's playlists only. */
export function channelCard(service: Service, owner: Owner, ref: string): ChannelDto | null {
  const colon = ref.indexOf(':');
  const playlistId = ref.slice(0, colon);
  return playlistIdsOf(service, owner).includes(playlistId)
    ? itemCard(service, playlistId, 'l', ref.slice(colon + 1))
    : null;
}

/** A film or series by its canonical ref. */
export function titleCard(service: Service, owner: Owner, kind: TitleKind, ref: string): ShelfItem | null {
  const data = findTitle(service, owner, kind, ref);
  if (!data) return null;
  return kind === 'movie' ? { type: 'movie', data: data as MovieCardDto } : { type: 'series', data };
}

/** The copy that its page would choose too, of an adult category only where there is no other. */
export function findTitle<Kind extends TitleKind>(
  service: Service,
  owner: Owner,
  kind: Kind,
  ref: string,
): CardOf[(typeof KIND_OF)[Kind]] | null {
  const copies = copiesOf(service, owner, kind, ref);
  const open = copies.filter(({ adult }) => !adult);
  const rated = (open.length > 0 ? open : copies).map((card) => ({
    ...card,
    quality: 'qualityTag' in card ? card.qualityTag : null,
    itemName: card.name,
    card,
  }));
  return pickBestCopy(rated)?.card ?? null;
}

/** All that the owner's playlists have of a title, by its canonical ref. */
export function copiesOf<Kind extends TitleKind>(
  service: Service,
  owner: Owner,
  kind: Kind,
  ref: string,
): CardOf[(typeof KIND_OF)[Kind]][] {
  const playlistIds = playlistIdsOf(service, owner);
  const parsed = parseRef(ref);
  if (parsed?.type !== 'title') return [];
  if ('tmdbId' in parsed.title) return cardsByTmdb(service, playlistIds, kind, parsed.title.tmdbId);
  const item = 'itemId' in parsed.title && parseItemId(parsed.title.itemId);
  const card =
    item &&
    playlistIds.includes(item.playlistId) &&
    itemCard(service, item.playlistId, KIND_OF[kind], item.extId);
  return card ? [card] : [];
}

/** The same for one that is known by its TMDB id. */
export function cardsByTmdb<Kind extends TitleKind>(
  service: Service,
  playlistIds: readonly string[],
  kind: Kind,
  tmdbId: number,
) {
  return service.library
    .prepare<unknown[], Row>(
      `${CARDS} where tmdbId = ? and kind = ? and playlistId in (${marks(playlistIds)})`,
    )
    .all(tmdbId, KIND_OF[kind], ...playlistIds)
    .map((row) => cardOf<CardOf[(typeof KIND_OF)[Kind]]>(row));
}

/**
 * Providers append what is new, and the list that came last is the newest, unless it is a sample. Channels stand in
 * where a library has hardly anything else. Children see this first, so what needs the PIN isn't among it.
 */
export function recentlyAdded(service: Service, owner: Owner, limit: number): ShelfItem[] {
  const shown = preferencesOf(service, owner).adultMode === 'open' ? 'open' : 'hidden';
  const playlists = playlistsOf(service, owner).reverse();
  const playlistIds = playlists.sort((a, b) => a.isSample - b.isSample).map(({ id }) => id);
  const listed = <Kind extends ItemKind>(kind: Kind, order: 'asc' | 'desc') =>
    playlistIds.flatMap((playlistId) =>
      service.library
        .prepare<unknown[], Row>(
          `${CARDS} where playlistId = ? and kind = ? ${IF_SHOWN} order by position ${order} limit ?`,
        )
        .all(playlistId, kind, shown, limit)
        .map((row) => cardOf<CardOf[Kind]>(row)),
    );
  const movies = listed('m', 'desc').map((data): ShelfItem => ({ type: 'movie', data }));
  const series = listed('s', 'desc').map((data): ShelfItem => ({ type: 'series', data }));
  const inTurn = Array.from({ length: limit }, (_, i) => [movies[i], series[i]]).flat();
  const titles = inTurn.filter((card) => card !== undefined).slice(0, limit);
  if (titles.length === limit) return titles;
  const channels = listed('l', 'asc').map((data): ShelfItem => ({ type: 'channel', data }));
  return channels.length > titles.length ? channels : titles;
}

/** What has the words in its name, exact beginnings first. */
export function searchItems<Kind extends ItemKind>(
  service: Service,
  owner: Owner,
  kind: Kind,
  text: string,
  limit: number,
) {
  const wanted = searchForm(text);
  const playlistIds = playlistIdsOf(service, owner);
  return service.library
    .prepare<unknown[], Row>(
      `${CARDS} where kind = ? and playlistId in (${marks(playlistIds)}) and instr(searchName, ?) > 0 ${IF_SHOWN}
       order by instr(searchName, ?), length(searchName) limit ?`,
    )
    .all(kind, ...playlistIds, wanted, preferencesOf(service, owner).adultMode, wanted, limit)
    .map((row) => cardOf<CardOf[Kind]>(row));
}

const marks = (values: readonly unknown[]) => values.map(() => '?').join();
