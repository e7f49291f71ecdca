import { startWsClient } from '@/api/ws';
import { queryClient } from '@/app/queryClient';
import { prepareAfterFailure } from './catalog/catalogFlows';

/** What failed while the service was out of reach is asked for again once it is back. Returns its end. */
export const mendOnReturn = () =>
  startWsClient({
    onReady() {
      prepareAfterFailure();
      void queryClient.refetchQueries({ type: 'active', predicate: ({ state }) => state.status === 'error' });
    },
  });
