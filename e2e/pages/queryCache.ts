/*
 * Builds a list of 50,000 channels and puts two functions on the global object. Each changes one
 * cached query and then saves the cache, returning the promise of that save, so a large change can
 * be compared with a tiny one.
 */
import { persistQueryClientSave } from '@tanstack/react-query-persist-client';
import type { ChannelDto } from '@/api/contracts/catalog';
import { persistOptionsForOwner, queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';

/** The cache of a phone with a large list, for bench/queryCache.ts to change. */
const channels = Array.from(
  { length: 50_000 },
  (_, i): ChannelDto => ({
    id: `bench-${i}`,
    playlistId: 'bench',
    extId: `${i}`,
    name: `Channel ${i} HD`,
    number: i,
    logoUrl: `https://logos.example/${i}.png`,
    categoryExtId: `${i % 200}`,
    epgChannelId: `channel${i % 2000}.example`,
    canonicalChannelId: null,
    streamUrl: null,
    tvArchive: true,
    tvArchiveDuration: 7,
  }),
);

// As their hooks have them.
queryClient.setQueryDefaults(keys.phoneList('bench'), { structuralSharing: false, meta: { isStored: true } });
queryClient.setQueryDefaults(keys.preferences, { meta: { isStored: true } });

const save = () => persistQueryClientSave({ ...persistOptionsForOwner('device:bench'), queryClient });

Object.assign(globalThis, {
  changeChannels() {
    // A new array around the same channel objects. With structuralSharing off, it is stored
    // without a deep comparison against the old list.
    queryClient.setQueryData(keys.phoneList('bench'), { channels: [...channels] });
    return save();
  },
  changePreferences() {
    // The current time makes the value differ on each call.
    queryClient.setQueryData(keys.preferences, { changedAt: performance.now() });
    return save();
  },
});
