import type { QueryKey } from '@tanstack/react-query';
import { api } from '@/api/api';
import type { ChangedFrame } from '@/api/contracts/socket';
import { startWsClient } from '@/api/ws';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { applySession, useAuthStore } from '@/app/session';
import { SHOWS_WATCHED } from './watched';

/** Shows at once what other devices do: change something of the same person's, or sign this one in. Returns its end. */
export function followOtherDevices(): () => void {
  let wasLinked = false;
  return startWsClient({
    onChanged: ({ what }) => renew(SHOWN_IN[what]),
    onReady() {
      if (wasLinked) void catchUp();
      wasLinked = true;
    },
    onSessionEnded() {
      api.auth.session().catch(() => {}); // its refusal signs this device out, as any other does
    },
  });
}

/** Preferences arrange home and the channels of matches; home shows what is saved and begun. */
const SHOWN_IN: Record<ChangedFrame['what'], readonly QueryKey[]> = {
  preferences: [keys.preferences, keys.home, ...keys.whoShows],
  playlists: [keys.playlists],
  follows: [keys.follows, keys.home],
  reminders: [keys.reminders, keys.home],
  watched: SHOWS_WATCHED,
};

function renew(stale: readonly QueryKey[]) {
  for (const queryKey of new Set(stale)) void queryClient.invalidateQueries({ queryKey });
}

/** Nothing was heard while there was no socket, and the service closes it when a phone signs the device in. */
async function catchUp() {
  const session = await api.auth.session().catch(() => null); // the next request tells what is wrong with it
  const known = useAuthStore.getState().session;
  if (session && known && session.userId !== known.userId) {
    return applySession(session).catch(() => {}); // the session's own screen tells
  }
  renew(Object.values(SHOWN_IN).flat());
}
