/*
 * Shows the focused title at large once the focus has settled. The outer component takes each
 * title and passes on the settled one; the memoised inner one gathers cached art and names, asks
 * for details where they are needed, and has `billboardFacts` merge them for drawing.
 */
import { memo, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import type { TitleKind } from '@/api/contracts/titles';
import type { BrowsedTitle } from '@/data/browse/titleLists';
import { cachedHeroArt, cachedHeroTitle } from '@/data/images/heroFacts';
import { upgradeTmdbSize } from '@/data/images/images';
import { useTitleDetail } from '@/data/titles/titleDetails';
import { Billboard } from '@/tv/ui/Billboard';
import { useSettled } from '@/tv/ui/useSettled';
import { billboardFacts } from './billboardFacts';

const SETTLE_MS = 120;

type BrowseBillboardProps = { kind: TitleKind; title: BrowsedTitle };

/** The title that the focus rests on, at large. */
export const BrowseBillboard = ({ kind, title }: BrowseBillboardProps) => (
  <SettledBillboard kind={kind} title={useSettled(title, SETTLE_MS)} />
);

/** Apart, so that a running focus redraws nothing of it. */
const SettledBillboard = memo(function SettledBillboard({ kind, title }: BrowseBillboardProps) {
  const { t } = useTranslation();
  const { tmdbId } = title;
  // The caches are read again only for another kind or id, so a redraw on the arrival of details
  // keeps the same values.
  const known = useMemo(
    () => ({ art: cachedHeroArt(kind, tmdbId), names: cachedHeroTitle(kind, tmdbId) }),
    [kind, tmdbId],
  );
  // A hook can't be called conditionally, so null says that there is nothing to ask: either the
  // title has no TMDB id, or it already carries a `canonicalTitle`.
  const detail = useTitleDetail(tmdbId === null || title.canonicalTitle ? null : { kind, tmdbId });
  const { art, isPoster, ...facts } = billboardFacts(kind, title, known, detail, t);
  return (
    <Billboard
      {...facts}
      kicker=""
      backdropUrl={upgradeTmdbSize(art)}
      artLook={isPoster ? 'poster' : 'wide'}
      artKey={title.id}
    />
  );
});
