/*
 * Lists the devices of the account and unlinks one after a confirmation. A row doesn't unlink
 * anything itself: its button stores the device in `asked`, which opens the panel, and only the
 * panel's confirmation calls `signOut` with that device's id. While devices load, or when there is
 * a problem, a waiting block stands above whatever rows there are.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Text, View } from 'react-native';
import { useDevices } from '@/data/account/devices';
import { Chip } from '@/tv/ui/Chip';
import { ConfirmPanel } from '@/tv/ui/ConfirmPanel';
import { LiveIcon, PhoneIcon } from '@/tv/ui/icons';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';
import { PaneSection, paneStyles } from './Pane';
import { PaneWait } from './PaneWait';

/**
 * Taken from the hook's result, so the rows follow its shape without a second definition.
 */
type Device = ReturnType<typeof useDevices>['devices'][number];

export function DevicesSection() {
  const { t } = useTranslation();
  // `countText` may be missing; the title then drops it together with the gap before it.
  const { devices, isLoading, countText, signOut, ...answer } = useDevices();
  // Holds the device as it was when pressed, so the panel keeps its name and id even if the list
  // changes beneath it.
  const [asked, setAsked] = useState<Device | null>(null);
  return (
    <>
      <PaneSection
        hasRows
        title={[t('settings.devices'), countText].filter(Boolean).join('   ')}
        footer={t('settings.devicesSub')}
      >
        {isLoading || answer.problemKey ? (
          <PaneWait of={answer} />
        ) : (
          devices.length === 0 && <Text style={paneStyles.info}>{t('settings.devicesEmpty')}</Text>
        )}
        {devices.map((device) => (
          <DeviceRow key={device.id} device={device} onSignOut={() => setAsked(device)} />
        ))}
      </PaneSection>
      {asked && (
        <ConfirmPanel
          title={t('settings.deviceUnlinkTitle')}
          body={t('settings.deviceUnlinkBody', { name: asked.title })}
          confirmLabel={t('settings.deviceUnlink')}
          onConfirm={() => signOut(asked.id)}
          onClose={() => setAsked(null)}
        />
      )}
    </>
  );
}

/**
 * The device in use gets a chip in place of the button, so it can't be unlinked from this list.
 */
function DeviceRow({ device, onSignOut }: { device: Device; onSignOut: () => void }) {
  const { t } = useTranslation();
  // Every kind other than 'tv' gets the phone icon.
  const Icon = device.kind === 'tv' ? LiveIcon : PhoneIcon;
  // The day is that of the device's own time zone: a moment at 23:30 UTC shows as the next day at
  // UTC+1.
  const added = t('settings.devicesAdded', { date: dateOf(device.createdAt) });
  const seen = t('settings.lastSeen', { ago: dateOf(device.lastSeenAt) });
  return (
    <View style={paneStyles.row}>
      <Icon size={22} color={theme.colors.textSecondary} />
      <View style={paneStyles.rowTexts}>
        <Text numberOfLines={1} style={text.strong}>
          {device.title}
        </Text>
        <Text numberOfLines={1} style={text.caption}>
          {device.facts.join('  ·  ')}
        </Text>
        <Text numberOfLines={1} style={text.caption}>{`${added}  ·  ${seen}`}</Text>
      </View>
      {device.current ? (
        <Chip tone="gold" label={t('settings.thisDevice')} />
      ) : (
        <TvButton
          kind="danger"
          size="compact"
          busy={device.isLeaving}
          label={t('settings.deviceUnlink')}
          onSelect={onSignOut}
        />
      )}
    </View>
  );
}

/** The same in all languages: 09.03.2026. */
const dateOf = (text: string) => new Date(text).toLocaleDateString('de', DATE);

/**
 * Stands below `dateOf`, which is fine because that reads it only when a row is drawn, after the
 * module has loaded.
 */
const DATE = { day: '2-digit', month: '2-digit', year: 'numeric' } as const;
