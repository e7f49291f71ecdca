/*
 * Merges what the list entry, an earlier visit and the service's detail tell of a title into the
 * texts and the picture of the billboard. Each field falls back on its own, mostly from the entry
 * to the detail, so the result is usable while `detail` is still `undefined` and fills up once it
 * is there.
 */
import type { TFunction } from 'i18next';
import type { TitleDetailDto, TitleKind } from '@/api/contracts/titles';
import type { BrowsedTitle } from '@/data/browse/titleLists';
import type { HeroTitle } from '@/data/images/heroFacts';
import { buildMetaChips } from '@/data/metaChips';

const MAX_CAST = 4;
const MAX_DIRECTORS = 3;

/** What an earlier visit has shown of a title. */
export type KnownFacts = { art: string | null; names: HeroTitle | null };

/** What the billboard says of a title, with what the service and earlier visits know of it. */
export function billboardFacts(
  kind: TitleKind,
  title: BrowsedTitle,
  known: KnownFacts,
  detail: TitleDetailDto | undefined,
  t: TFunction,
) {
  const { name, canonicalTitle, qualityTag, containerExt } = title;
  // Both names come from one source, so a title is not paired with another source's original
  // title.
  const names = canonicalTitle ? { title: canonicalTitle, originalTitle: title.originalTitle } : detail;
  const { title: shownTitle, originalTitle } = names ?? known.names ?? { title: name, originalTitle: null };
  // An earlier visit's picture goes before the detail's, so it does not change when the detail
  // arrives.
  const wideArt = title.backdropUrl ?? known.art ?? detail?.backdropUrl;
  // `false` for a series; like a runtime of 0, that adds no minutes below.
  const runtime = kind === 'movie' && (title.runtime ?? detail?.runtime);
  const chips = buildMetaChips(t, {
    rating: title.rating ?? detail?.rating,
    year: title.year ?? detail?.year,
    genres: title.genres?.length ? title.genres : detail?.genres,
    quality: { tag: qualityTag, containerExt, name },
    maxGenres: 3,
  });
  const cast = detail?.cast.slice(0, MAX_CAST).map((person) => person.name);
  const directors = title.directors?.length ? title.directors : detail?.directors;
  return {
    title: shownTitle,
    originalTitle: originalTitle === shownTitle ? null : originalTitle,
    overview: title.overview ?? detail?.overview,
    meta: runtime ? [...chips, { label: t('tv.detail.minutes', { count: runtime }) }] : chips,
    credits: [
      line('tv.detail.castNames', cast),
      line('tv.detail.directors', directors?.filter(Boolean).slice(0, MAX_DIRECTORS)),
    ].filter((text) => text !== null),
    art: wideArt ?? detail?.posterUrl ?? title.posterUrl,
    isPoster: !wideArt,
  };

  // Gives `null` when no name is left, and the filter above then drops the line.
  function line(key: string, people: readonly string[] = []): string | null {
    const named = people.filter(Boolean).join(', ');
    return named ? t(key, { names: named }) : null;
  }
}
