/*
 * Finds sample titles and people whose name contains the text, with both sides brought into the
 * same searchForm first; a title may also match by its original name.
 */
import { searchForm } from '../library/catalog';
import type { Service } from '../service';
import type { FoundTitles } from '../titles/facts';
import { findPeople } from './people';
import { knownTitles, namedTitle } from './titleFacts';

/**
 * For people; titles may be twice as many.
 */
const LIMIT = 20;

export function searchTitles(service: Service, text: string): FoundTitles {
  const wanted = searchForm(text);
  const matches = (name: string) => searchForm(name).includes(wanted);
  return {
    titles: knownTitles()
      .filter(({ title, originalTitle }) => matches(title) || matches(originalTitle ?? ''))
      .slice(0, 2 * LIMIT)
      .map((known) => namedTitle(service.publicUrl, known)),
    persons: findPeople(service, matches, LIMIT),
  };
}
