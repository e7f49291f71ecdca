import type { CategoryDto } from '@/api/contracts/catalog';
import type { PreferencesDto } from '@/api/contracts/userData';
import { groupKey } from './groupPreferences';

export type ShownGroup = {
  category: CategoryDto;
  isPinned: boolean;
  /** Until the PIN has been given. */
  isLocked: boolean;
  /** A line stands over it. */
  startsSection: boolean;
};

export type AdultRules = {
  adultMode: PreferencesDto['adultMode'];
  showsAdult: boolean;
  /** So that nobody meets them on the way. Those that the user has pinned are wanted. */
  isAdultLast: boolean;
};

type GroupRules = AdultRules & {
  playlistId: string | null;
  pinnedGroups: readonly string[];
  /** Categories that the user has hidden. */
  hidden: ReadonlySet<string>;
};

/** The categories that one can choose from: the pinned ones, then the others, each in the provider's order. */
export function shownGroups(categories: readonly CategoryDto[], rules: GroupRules): ShownGroup[] {
  const { playlistId, pinnedGroups, hidden, adultMode, showsAdult, isAdultLast } = rules;
  const pins = new Set(pinnedGroups);
  const pinned: ShownGroup[] = [];
  const others: ShownGroup[] = [];
  const last: ShownGroup[] = [];
  for (const category of categories) {
    const { id, adult } = category;
    if (hidden.has(id) || (adult && adultMode === 'hidden')) continue;
    const isPinned = pins.has(groupKey(playlistId, category));
    const section = isPinned ? pinned : adult && isAdultLast ? last : others;
    const startsSection = section.length === 0;
    section.push({ category, isPinned, isLocked: adult && !showsAdult, startsSection });
  }
  return [...pinned, ...others, ...last];
}
