/*
 * Draws the large picture and copy for whatever card was last previewed. The previewed model
 * passes through useSettled first, and the settled one decides what is looked up: a title's
 * details where it carries a reference, a channel's guide where it carries a channel. Facts
 * already cached stand in until the details arrive. The model's own values mostly win, and the
 * lookups fill its gaps.
 */
import type { TFunction } from 'i18next';
import { memo, useMemo } from 'react';
import { useTranslation } from 'react-i18next';
import { useCoarseNow } from '@/app/clocks';
import { splitNowNext } from '@/data/channels';
import { clockRange } from '@/data/clockText';
import { useChannelGuide } from '@/data/guide/channelGuide';
import { cachedHeroArt, cachedHeroTitle } from '@/data/images/heroFacts';
import { artUrl, upgradeTmdbSize } from '@/data/images/images';
import { buildMetaChips } from '@/data/metaChips';
import { useTitleDetail } from '@/data/titles/titleDetails';
import { Billboard } from '@/tv/ui/Billboard';
import { useSettled } from '@/tv/ui/useSettled';
import type { HeroModel } from './heroModel';
import { usePreviewed } from './homePreview';

const SETTLE_MS = 200;

/** The focused card at large, completed with what the service and the guide know of it. */
export const HomeBillboard = memo(function HomeBillboard({ copyTopInset }: { copyTopInset?: number }) {
  const { t } = useTranslation();
  const previewed = usePreviewed(({ model }) => model);
  // EMPTY covers the time before anything is previewed, so the hooks below still run in the same
  // order.
  const hero = useSettled(previewed, SETTLE_MS) ?? EMPTY;
  const enrich = hero.enrich ?? null;
  const detail = useTitleDetail(enrich);
  // Spares a second look into the cache while the reference stays the same object; null where
  // there is nothing to enrich.
  const known = useMemo(
    () =>
      enrich && {
        art: cachedHeroArt(enrich.kind, enrich.tmdbId),
        ...cachedHeroTitle(enrich.kind, enrich.tmdbId),
      },
    [enrich],
  );
  const guide = useChannelGuide(hero.channel ?? null);
  const now = useCoarseNow(hero.channel !== undefined);
  // The details replace the cached facts as a whole, not field by field.
  const names = detail ?? known;
  const art = widestArt(hero, known?.art, detail);
  // A card that asks for more takes its title from the service once one is known, and keeps its
  // own until then.
  const isUnidentified = enrich !== null && !!names?.title;

  // Ready chips win even when the list is empty, which is how a channel gets none. The key is made
  // of the card's own art, not of the picture drawn, so it stays the same when a wider one
  // arrives.
  return (
    <Billboard
      kicker={hero.kicker}
      title={isUnidentified ? names.title! : hero.title}
      originalTitle={secondTitle(isUnidentified ? names : hero)}
      overview={hero.channel ? onNow(guide, now, t) : hero.overview || detail?.overview}
      meta={
        hero.meta ??
        buildMetaChips(t, {
          rating: detail?.rating ?? hero.rating,
          year: detail?.year ?? hero.year,
          genres: hero.genres?.length ? hero.genres : detail?.genres,
          quality: { tag: hero.badge ?? undefined },
          maxGenres: hero.kicker ? 2 : 3,
        })
      }
      backdropUrl={hero.isLogo ? artUrl(hero.art) : upgradeTmdbSize(art)}
      artLook={hero.isLogo ? 'logo' : hero.isStandIn && art === hero.art ? 'poster' : 'wide'}
      artKey={`${hero.kicker}|${hero.title}|${hero.art}`}
      copyTopInset={copyTopInset}
    />
  );
});

/**
 * Its empty meta keeps chips from being built for it.
 */
const EMPTY: HeroModel = { kicker: '', title: '', art: null, meta: [] };

type Titles = { title?: string; originalTitle?: string | null };

/**
 * An original title equal to the title would only repeat it.
 */
const secondTitle = ({ title, originalTitle }: Titles) => (originalTitle === title ? null : originalTitle);

/** Only a poster is replaced, so that the picture changes once at most. */
const widestArt = (
  { art, isStandIn }: HeroModel,
  known: string | null | undefined,
  detail: { backdropUrl: string | null } | undefined,
) => (isStandIn || !art ? (known ?? detail?.backdropUrl ?? art) : art);

/**
 * One line each for what is on and what follows; if only one is known, it stands alone. With
 * neither, null while the guide is still loading, so that a missing programme isn't announced too
 * early.
 */
function onNow({ data, isPending }: ReturnType<typeof useChannelGuide>, at: number, t: TFunction) {
  const { now, next } = splitNowNext(data ?? [], at);
  const lines = [
    now && `${t('player.now')} · ${now.title}   ${clockRange(now.start, now.stop)}`,
    next && `${t('player.next')} · ${next.title}   ${clockRange(next.start, next.stop)}`,
  ].filter(Boolean);
  if (lines.length > 0) return lines.join('\n');
  return isPending ? null : t('player.noProgramme');
}
