import { queryOptions, useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { api } from '@/api/api';
import { messageKeyOf } from '@/app/messageKeyOf';
import { queryClient } from '@/app/queryClient';
import { keys } from '@/app/queryKeys';
import { deviceCardKind, deviceMetaParts, deviceTitle } from './deviceCards';

const options = queryOptions({
  queryKey: keys.devices,
  queryFn: api.auth.listDevices,
  staleTime: 30_000,
});

/** Where the account is signed in. Any other device can be signed out from here. */
export function useDevices() {
  const { t } = useTranslation();
  const { data, isLoading, error, refetch } = useQuery(options);
  const [leavingId, setLeavingId] = useState<string | null>(null);
  /** In the app's language; a new platform stays as it is called. */
  const platformLabel = (platform: string) =>
    t(`settings.devicePlatform_${platform}`, { defaultValue: platform });
  const signOut = async (id: string) => {
    setLeavingId(id);
    await api.auth.unlinkDevice(id).catch(() => {}); // the list is read again, and the device still stands there
    await queryClient.invalidateQueries({ queryKey: keys.devices });
    setLeavingId(null);
  };
  return {
    isLoading,
    problemKey: !data && error ? messageKeyOf(error) : null,
    retry: refetch,
    countText: data && t('settings.devicesCount', { used: data.used, max: data.max }),
    devices: (data?.devices ?? []).map((device) => ({
      ...device,
      title: deviceTitle(device, platformLabel),
      facts: deviceMetaParts(device, platformLabel),
      kind: deviceCardKind(device.platform),
      isLeaving: device.id === leavingId,
    })),
    signOut,
  };
}
