import type { TFunction } from 'i18next';
import type { FixtureEventDto } from '@/api/contracts/sports';

export type EventKind = 'goal' | 'nogoal' | 'yellow' | 'red' | 'sub' | 'other';

const codeOf = (type: string) => type.toLowerCase().replace(/[\s_-]+/g, '');

/** Sources write "Yellow-Red", "subst" or "Penalty saved" as they please. The first that fits counts. */
export function eventKind(type: string): EventKind {
  const code = codeOf(type);
  if (/disallow|miss|saved/.test(code)) return 'nogoal';
  if (code.includes('secondyellow')) return 'red';
  if (code.includes('yellow')) return 'yellow';
  if (code.replace(/scored|injured/g, '').includes('red')) return 'red';
  if (code.includes('sub')) return 'sub';
  return /goal|pen/.test(code) ? 'goal' : 'other';
}

export const eventLabel = (type: string, t: TFunction): string =>
  t(`matchday.event_${codeOf(type)}`, { defaultValue: type });

export const eventMinute = ({ minute }: Pick<FixtureEventDto, 'minute'>) =>
  minute !== null && minute >= 0 ? `${minute}'` : '·';

/**
 * Who it is about, and who else had part in it or what it was, unless a glyph says so. Of a substitution, the one
 * who comes on is the news.
 */
export function eventTexts({ type, player, assist }: FixtureEventDto, t: TFunction) {
  const label = eventLabel(type, t);
  if (eventKind(type) === 'sub')
    return { main: assist || player || label, note: player ? t('matchday.subOff', { name: player }) : null };
  const isPlain = /^(?:goal|yellowcard|redcard)$/.test(codeOf(type));
  const what = player && !isPlain ? label : null;
  const note = [what, assist && t('matchday.assistBy', { name: assist })].filter(Boolean).join(' · ');
  return { main: player || label, note: note || null };
}
