import { useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import { brandInfo } from '@/app/brand';
import { keys } from '@/app/queryKeys';

/** Where the service stands on the web: `full` for codes and links, `display` to be read and typed. */
export function usePublicUrl() {
  const { data } = useQuery({ queryKey: keys.config, queryFn: api.meta.config, staleTime: Infinity });
  const full = (data?.publicUrl || `https://${brandInfo.domain}`).replace(/\/+$/, '');
  return { full, display: full.replace(/^https?:\/\//i, '') };
}
