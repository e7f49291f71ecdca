import { queryOptions, useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { brandInfo } from '@/brand';

const options = queryOptions({ queryKey: keys.config, queryFn: api.meta.config, staleTime: Infinity });

/** Where the service stands on the web: `full` for codes and links, `display` to be read and typed. */
export function usePublicUrl() {
  const full = urlOf(useQuery(options).data);
  return { full, display: full.replace(/^https?:\/\//i, '') };
}

/** The same for code that runs outside drawing. */
export const fetchPublicUrl = (): Promise<string> =>
  queryClient.fetchQuery(options).then(urlOf, () => urlOf(undefined));

const urlOf = (config: { publicUrl?: string } | undefined) =>
  (config?.publicUrl || `https://${brandInfo.domain}`).replace(/\/+$/, '');
