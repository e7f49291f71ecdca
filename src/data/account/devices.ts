import { queryOptions, useQuery } from '@tanstack/react-query';
import { useTranslation } from 'react-i18next';
import { api } from '@/api/api';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';

const options = queryOptions({
  queryKey: keys.devices,
  queryFn: api.auth.listDevices,
  staleTime: 30_000,
});

/** Where the account is signed in. */
export const useDevices = () => useQuery(options);

export async function signOutDevice(deviceId: string) {
  try {
    await api.auth.unlinkDevice(deviceId);
  } finally {
    await queryClient.invalidateQueries({ queryKey: keys.devices });
  }
}

/** Names a platform in the app's language; a new one stays as it is called. */
export function usePlatformLabel() {
  const { t } = useTranslation();
  return (platform: string) => t(`settings.devicePlatform_${platform}`, { defaultValue: platform });
}
