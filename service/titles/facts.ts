import type { TmdbTitle } from '../../src/api/contracts/home';
import type { PersonCreditDto, PersonDetailDto, PersonSummaryDto } from '../../src/api/contracts/search';
import type { TitleDetailDto } from '../../src/api/contracts/titles';

/** What a source tells, the real one or the invented one. The owner's lists add the rest (`inLists.ts`). */
type Fact<Answer> = Omit<Answer, 'inPlaylist' | 'qualityTag'>;

export type TrendingTitle = Fact<TmdbTitle>;
export type NamedTitle = Fact<Omit<PersonCreditDto, 'role'>>;
export type FoundTitles = { titles: NamedTitle[]; persons: PersonSummaryDto[] };

type Credit = NamedTitle & Pick<PersonCreditDto, 'role'>;
export type PersonFacts = Omit<PersonDetailDto, 'cast' | 'crew'> & { cast: Credit[]; crew: Credit[] };

type Collection = NonNullable<TitleDetailDto['collection']>;

export type TitleFacts = Omit<TitleDetailDto, 'availability' | 'similarInPlaylist' | 'collection'> & {
  /** The closest first. */
  similarIds: number[];
  collection:
    | (Omit<Collection, 'parts'> & { parts: Omit<Collection['parts'][number], 'inLibrary'>[] })
    | null;
};
