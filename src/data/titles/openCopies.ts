import type { MovieCardDto, SeriesCardDto } from '@/api/contracts/catalog';
import type { SourceDto, TitleDetailDto } from '@/api/contracts/titles';

/** The copies that may be seen now: those of locked groups count as none. */
export const openCopies = (detail: TitleDetailDto | undefined, showsAdult: boolean): readonly SourceDto[] =>
  detail?.availability.sources.filter(({ adult }) => showsAdult || !adult) ?? NO_COPIES;

const NO_COPIES: readonly SourceDto[] = [];

/** An item of a playlist as a copy of its title, for titles that the service knows nothing of. */
export const copyOf = (
  item: MovieCardDto | SeriesCardDto,
  playlistName: string,
  adult: boolean,
): SourceDto => ({
  playlistId: item.playlistId,
  playlistName,
  itemId: item.id,
  extId: item.extId,
  kind: 'containerExt' in item ? 'movie' : 'episode',
  label: playlistName,
  containerExt: 'containerExt' in item ? item.containerExt : null,
  streamUrl: ('streamUrl' in item && item.streamUrl) || null,
  itemName: item.name,
  groupName: item.groupName,
  quality: 'qualityTag' in item ? item.qualityTag : null,
  adult,
});
