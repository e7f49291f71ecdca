import type { TFunction } from 'i18next';
import type { ShelfItem } from '@/api/contracts/home';

/** The service writes "S1 · E2 · The Long Way Round" for everybody, and not all languages have these letters. */
export const episodeLine = (line: string, t: TFunction) =>
  line.replace(/^S(\d+) · E(\d+)/, (_, s: string, e: string) => t('tv.detail.epLabel', { s, e }));

export const withEpisodeLine = (item: ShelfItem, t: TFunction): ShelfItem =>
  item.type === 'resume'
    ? { ...item, data: { ...item.data, subtitle: item.data.subtitle && episodeLine(item.data.subtitle, t) } }
    : item;
