import { api } from '@/api/api';
import { startWsClient } from '@/api/ws';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { applySession, useAuthStore } from '@/app/session';

/** Shows at once what other devices do: change something of the same person's, or sign this one in. Returns its end. */
export function followOtherDevices(): () => void {
  let wasLinked = false;
  return startWsClient({
    onChanged: ({ what }) => renew(what),
    onReady() {
      if (wasLinked) void catchUp();
      wasLinked = true;
    },
  });
}

function renew(what: 'preferences' | 'playlists') {
  void queryClient.invalidateQueries({ queryKey: keys[what] });
  if (what === 'preferences') void queryClient.invalidateQueries({ queryKey: keys.home }); // they arrange it
}

/** Nothing was heard while there was no socket, and the service closes it when a phone signs the device in. */
async function catchUp() {
  const session = await api.auth.session().catch(() => null); // the next request tells what is wrong with it
  const known = useAuthStore.getState().session;
  if (session && known && session.userId !== known.userId) {
    return applySession(session).catch(() => {}); // the session's own screen tells
  }
  renew('preferences');
  renew('playlists');
}
