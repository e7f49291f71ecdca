import { create } from 'zustand';
import { createWriteChain } from '@/app/writeChain';
import type { ChannelRef } from '@/data/channels';

/** Counts changes of the guide, so that screens know when to read it again. */
export const useEpgVersions = create<{ now: number; tables: Record<ChannelRef, number> }>(() => ({
  now: 0,
  tables: {},
}));

export const bumpNow = () => useEpgVersions.setState(({ now }) => ({ now: now + 1 }));

/** A table can change what is on now as well. */
export const bumpTable = (ref: ChannelRef) =>
  useEpgVersions.setState(({ now, tables }) => ({
    now: now + 1,
    tables: { ...tables, [ref]: (tables[ref] ?? 0) + 1 },
  }));

export const forgetTableVersion = (ref: ChannelRef) =>
  useEpgVersions.setState(({ tables: { [ref]: _gone, ...tables } }) => ({ tables }));

/** Both stores of the guide write through here, one after the other. */
export const guideWrites = createWriteChain('guide');
