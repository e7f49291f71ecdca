/*
 * Joins what a source tells of a title with what the owner's playlists hold of it. Both exported
 * functions fix the owner's playlist ids first and then look up copies by kind and TMDB id. One
 * builds a whole title page out of facts that were gathered elsewhere, the other returns a small
 * function that callers spread over entries of a list. Nothing here asks a source over the network
 * or changes what is stored.
 */
import type { SeriesCardDto } from '../../src/api/contracts/catalog';
import { qualityRank } from '../../src/api/contracts/quality';
import type { SourceDto, TitleDetailDto, TitleKind } from '../../src/api/contracts/titles';
import { playlistIdsOf, playlistsOf } from '../library/playlists';
import { cardsByTmdb } from '../library/reading';
import { storedCategories } from '../library/storedCatalog';
import type { Owner, Service } from '../service';
import type { TitleFacts } from './facts';

/** Adds the copies to play, and what else the owner has of what the page names. */
export function pageOf(
  service: Service,
  owner: Owner,
  { similarIds, collection, ...facts }: TitleFacts,
): TitleDetailDto {
  const { kind, tmdbId } = facts;
  const playlists = playlistsOf(service, owner);
  const playlistIds = playlists.map(({ id }) => id);
  // The kind of the page is used for similar titles and parts of the collection too, because TMDB
  // numbers films and series separately and a bare id could mean either.
  const copiesOf = (id: number) => cardsByTmdb(service, playlistIds, kind, id);
  const sources = copiesOf(tmdbId).map((copy): SourceDto => {
    const playlistName = playlists.find(({ id }) => id === copy.playlistId)?.name ?? '';
    return {
      playlistId: copy.playlistId,
      playlistName,
      itemId: copy.id,
      extId: copy.extId,
      kind: kind === 'movie' ? 'movie' : 'episode',
      label: ('qualityTag' in copy && copy.qualityTag) || playlistName,
      containerExt: 'containerExt' in copy ? copy.containerExt : null,
      streamUrl: ('streamUrl' in copy && copy.streamUrl) || null,
      itemName: copy.name,
      groupName: copy.groupName ?? groupOf(service, copy),
      quality: 'qualityTag' in copy ? copy.qualityTag : null,
      adult: copy.adult,
    };
  });
  // Similar titles without a copy drop out, while parts of the collection stay and are merely
  // marked. With similar ids 7021 and 7013 and a copy of 7013 alone, one card is left.
  return {
    ...facts,
    availability: { inPlaylist: sources.length > 0, sources },
    similarInPlaylist: similarIds
      .flatMap((id) => copiesOf(id).slice(0, 1))
      .map((card) => ({
        tmdbId: card.tmdbId,
        itemId: card.id,
        kind,
        name: card.canonicalTitle ?? card.name,
        posterUrl: card.posterUrl,
      })),
    collection: collection && {
      ...collection,
      parts: collection.parts.map((part) => ({ ...part, inLibrary: copiesOf(part.tmdbId).length > 0 })),
    },
  };
}

/** Plain lists name it in each entry, accounts only among their groups. */
const groupOf = ({ library }: Service, { playlistId, categoryExtId }: SeriesCardDto) =>
  storedCategories(library, playlistId)?.find(({ id }) => id === categoryExtId)?.name;

/** Tells of any title whether the owner's lists have it, and in which quality at best. */
export function ownMarks(service: Service, owner: Owner) {
  const playlistIds = playlistIdsOf(service, owner);
  return (kind: TitleKind, tmdbId: number) => {
    const copies = cardsByTmdb(service, playlistIds, kind, tmdbId);
    // The highest rank comes first. The default covers an empty list of copies; a series card has
    // no quality and counts as null.
    const [best = null] = copies
      .map((copy) => ('qualityTag' in copy ? copy.qualityTag : null))
      .sort((a, b) => qualityRank(b) - qualityRank(a));
    return { inPlaylist: copies.length > 0, qualityTag: best };
  };
}
