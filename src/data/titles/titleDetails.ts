/*
 * Fetches one title's details through React Query, cached by kind, number and language. Each
 * answer from the service also passes its backdrop and names to rememberHeroArt before it is
 * returned, so that happens on a fetch and not when the cache is read.
 */
import { useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { api } from '@/api/api';
import type { TitleDetailDto, TitleKind } from '@/api/contracts/titles';
import { keys } from '@/app/queryKeys';
import { rememberHeroArt } from '@/data/images/heroFacts';

export type TitleRef = { kind: TitleKind; tmdbId: number };

/**
 * Fills the query key while the title is null; `enabled` is false then, so mounting asks for
 * nothing.
 */
const NO_TITLE: TitleRef = { kind: 'movie', tmdbId: 0 };

const options = (title: TitleRef, language: string) => ({
  queryKey: keys.title(title.kind, title.tmdbId, language),
  queryFn: async (): Promise<TitleDetailDto> => {
    const detail = await api.discovery.title(title.kind, title.tmdbId, language);
    rememberHeroArt(title.kind, title.tmdbId, detail.backdropUrl, {
      title: detail.title,
      originalTitle: detail.originalTitle ?? undefined,
    });
    return detail;
  },
  staleTime: 300_000,
});

/** What the service knows of a title; nothing is asked for none. */
export function useTitleQuery(title: TitleRef | null) {
  const { language } = useTranslation().i18n;
  return useQuery({ ...options(title ?? NO_TITLE, language), enabled: title !== null });
}

export const useTitleDetail = (title: TitleRef | null): TitleDetailDto | undefined =>
  useTitleQuery(title).data;
