import type { TitleKind } from '../../src/api/contracts/titles';
import type { Service } from '../service';
import type { FoundTitles, PersonFacts, TitleFacts, TrendingTitle } from './facts';

/** Whom to ask about titles and people. Null stands for what is known to nobody there. */
export type TitleSite = {
  /** What everybody watches this week. */
  trending: (service: Service, locale: string, kind: TitleKind) => TrendingTitle[] | Promise<TrendingTitle[]>;
  title: (
    service: Service,
    locale: string,
    kind: TitleKind,
    tmdbId: number,
  ) => TitleFacts | null | Promise<TitleFacts | null>;
  person: (
    service: Service,
    locale: string,
    tmdbId: number,
  ) => PersonFacts | null | Promise<PersonFacts | null>;
  search: (service: Service, locale: string, text: string) => FoundTitles | Promise<FoundTitles>;
};

declare module '../service' {
  interface Sites {
    titles: TitleSite;
  }
}
