import { startWsClient } from '@/api/ws';
import { queryClient } from '@/app/queryClient';
import { onNetworkReturn } from '@/native/appState';
import { prepareAfterFailure } from './catalog/catalogFlows';

/** What went wrong while the service was out of reach is asked for again once it is back. Returns its end. */
export function mendOnReturn(): () => void {
  const stopFollowing = startWsClient({
    onReady() {
      prepareAfterFailure();
      void queryClient.refetchQueries({ type: 'active', predicate: ({ state }) => state.status === 'error' });
    },
  });
  const stopListening = onNetworkReturn(askAnew);
  return () => {
    stopFollowing();
    stopListening();
  };
}

/** A question can go down with its network without an error, and browsers wait minutes for the answer. */
async function askAnew() {
  const waiting = queryClient.getQueryCache().findAll({ type: 'active', fetchStatus: 'fetching' });
  const isWaiting = { predicate: (query: (typeof waiting)[number]) => waiting.includes(query) };
  await queryClient.cancelQueries(isWaiting); // or those without any answer yet would go on waiting
  await queryClient.refetchQueries(isWaiting);
}
