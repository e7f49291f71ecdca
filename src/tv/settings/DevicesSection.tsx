import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Text, View } from 'react-native';
import type { LinkedDeviceDto } from '@/api/contracts/auth';
import { deviceCardKind, deviceMetaParts, deviceTitle } from '@/data/account/deviceCards';
import { signOutDevice, useDevices, usePlatformLabel } from '@/data/account/devices';
import { Chip } from '@/tv/ui/Chip';
import { ConfirmPanel } from '@/tv/ui/ConfirmPanel';
import { LiveIcon, PhoneIcon } from '@/tv/ui/icons';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';
import { PaneSection, paneStyles } from './Pane';

/** Where the account is signed in. Any other device can be signed out from here. */
export function DevicesSection() {
  const { t } = useTranslation();
  const { data } = useDevices();
  const label = usePlatformLabel();
  const [asked, setAsked] = useState<LinkedDeviceDto | null>(null);
  const [leavingId, setLeavingId] = useState<string | null>(null);
  const leave = async ({ id }: LinkedDeviceDto) => {
    setLeavingId(id);
    await signOutDevice(id).catch(() => {}); // the list is read again, and the device still stands there
    setLeavingId(null);
  };
  const count = data && t('settings.devicesCount', { used: data.used, max: data.max });
  return (
    <PaneSection
      title={[t('settings.devices'), count].filter(Boolean).join('   ')}
      footer={t('settings.devicesSub')}
    >
      {!data?.devices.length && <Text style={paneStyles.info}>{t('settings.devicesEmpty')}</Text>}
      {data?.devices.map((device) => (
        <DeviceRow
          key={device.id}
          device={device}
          isLeaving={device.id === leavingId}
          onSignOut={() => setAsked(device)}
        />
      ))}
      {asked && (
        <ConfirmPanel
          title={t('settings.deviceUnlinkTitle')}
          body={t('settings.deviceUnlinkBody', { name: deviceTitle(asked, label) })}
          confirmLabel={t('settings.deviceUnlink')}
          onConfirm={() => {
            setAsked(null);
            void leave(asked);
          }}
          onCancel={() => setAsked(null)}
        />
      )}
    </PaneSection>
  );
}

type DeviceRowProps = { device: LinkedDeviceDto; isLeaving: boolean; onSignOut: () => void };

function DeviceRow({ device, isLeaving, onSignOut }: DeviceRowProps) {
  const { t } = useTranslation();
  const label = usePlatformLabel();
  const Icon = deviceCardKind(device.platform) === 'tv' ? LiveIcon : PhoneIcon;
  const added = t('settings.devicesAdded', { date: dateOf(device.createdAt) });
  const seen = t('settings.lastSeen', { ago: dateOf(device.lastSeenAt) });
  return (
    <View style={paneStyles.row}>
      <Icon size={22} color={theme.colors.textSecondary} />
      <View style={paneStyles.rowTexts}>
        <Text numberOfLines={1} style={text.strong}>
          {deviceTitle(device, label)}
        </Text>
        <Text numberOfLines={1} style={text.caption}>
          {deviceMetaParts(device, label).join('  ·  ')}
        </Text>
        <Text numberOfLines={1} style={text.caption}>{`${added}  ·  ${seen}`}</Text>
      </View>
      {device.current ? (
        <Chip tone="gold" label={t('settings.thisDevice')} />
      ) : (
        <TvButton
          kind="danger"
          size="compact"
          busy={isLeaving}
          label={t('settings.deviceUnlink')}
          onSelect={onSignOut}
        />
      )}
    </View>
  );
}

/** The same in all languages: 09.03.2026. */
const dateOf = (text: string) => new Date(text).toLocaleDateString('de', DATE);

const DATE = { day: '2-digit', month: '2-digit', year: 'numeric' } as const;
