import type { MovieCardDto, SeriesCardDto } from '@/api/contracts/catalog';
import type { ShelfItem } from '@/api/contracts/home';
import type { TitleKind } from '@/api/contracts/titles';
import type { BrowsedTitle } from './browse/titleLists';
import type { KnownMatch } from './sports/match';
import type { TitleStub } from './titles/titleStub';

/** The page that a card leads to, and what it is told. Each interface has one of its own. */
export type ItemPage =
  | { page: 'film'; props: { film: MovieCardDto | TitleStub } }
  | { page: 'series'; props: { series: SeriesCardDto | TitleStub } }
  | { page: 'fixture'; props: { fixture: KnownMatch } };

export const titlePage = (kind: TitleKind, title: BrowsedTitle | TitleStub): ItemPage =>
  kind === 'movie'
    ? { page: 'film', props: { film: title as MovieCardDto | TitleStub } }
    : { page: 'series', props: { series: title } };

/** A film or a series of a playlist as a card of home stands for it. */
export const titleItem = (kind: TitleKind, title: BrowsedTitle): ShelfItem =>
  ({ type: kind, data: title }) as ShelfItem;
