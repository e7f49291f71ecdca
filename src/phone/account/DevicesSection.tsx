/*
 * Lists the devices of the account and lets any but the current one be signed out. A press on an
 * item only remembers the device; the one dialog below the list asks about it, and confirming
 * hands its id to the hook. Loading, faults and the list itself come from `useDevices`.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useDevices } from '@/data/account/devices';
import { agoText } from '@/data/agoText';
import { Button } from '@/phone/ui/Button';
import { Loading, Problem } from '@/phone/ui/CardStates';
import { Chip } from '@/phone/ui/Chip';
import { ConfirmDialog } from '@/phone/ui/ConfirmDialog';
import { GlobeIcon, LiveIcon, PhoneIcon } from '@/phone/ui/icons';
import { IconTile, Row } from '@/phone/ui/Row';
import { Section } from '@/phone/ui/Section';
import { colors, space, text } from '@/phone/ui/theme';

/**
 * Taken from what the hook returns, so it follows any change there.
 */
type Device = ReturnType<typeof useDevices>['devices'][number];

/**
 * One icon for each kind of device; `DeviceItem` looks it up by `kind`.
 */
const ICONS = { tv: LiveIcon, phone: PhoneIcon, browser: GlobeIcon };

/** Where the account is signed in. Any other device can be signed out from here. */
export function DevicesSection() {
  const { t } = useTranslation();
  const { devices, isLoading, problemKey, retry, countText, signOut } = useDevices();
  // The whole device and not just a flag, since the dialog needs its title and its id. Null means
  // closed.
  const [asked, setAsked] = useState<Device | null>(null);
  // The row for an empty list waits until loading is over without a problem, or a failure would
  // look like having no devices. Devices already known stay listed beside a problem.
  return (
    <>
      <Section hasIcons title={t('settings.devices')} value={countText} note={t('settings.devicesSub')}>
        {isLoading && <Loading />}
        {problemKey && <Problem problemKey={problemKey} onRetry={retry} />}
        {!isLoading && !problemKey && devices.length === 0 && <Row title={t('settings.devicesEmpty')} />}
        {devices.map((device) => (
          <DeviceItem key={device.id} device={device} onSignOut={() => setAsked(device)} />
        ))}
      </Section>
      <ConfirmDialog
        isOpen={asked !== null}
        onClose={() => setAsked(null)}
        title={t('settings.deviceUnlinkTitle')}
        body={t('settings.deviceUnlinkBody', { name: asked?.title })}
        confirmLabel={t('settings.deviceUnlink')}
        onConfirm={() => asked && signOut(asked.id)}
      />
    </>
  );
}

/**
 * The current device gets a chip in place of the button, so it can't be signed out from this list.
 */
function DeviceItem({ device, onSignOut }: { device: Device; onSignOut: () => void }) {
  const { t, i18n } = useTranslation();
  // With a capital, as JSX takes a name in lower case for a built-in element.
  const Icon = ICONS[device.kind];
  // Follows the language chosen in the app, which may differ from the device's.
  const date = new Date(device.createdAt).toLocaleDateString(i18n.language, DATE);
  // Reckoned when the item is drawn; there is no timer here to move it on.
  const ago = agoText(t, device.lastSeenAt, Date.now());
  return (
    <View style={styles.item}>
      <IconTile>
        <Icon size={18} color={colors.accent} />
      </IconTile>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={text.strong}>
          {device.title}
        </Text>
        <Text numberOfLines={1} style={text.small}>
          {device.facts.join('  ·  ')}
        </Text>
        <Text style={text.small}>
          {`${t('settings.devicesAdded', { date })}  ·  ${t('settings.lastSeen', { ago })}`}
        </Text>
        <View style={styles.end}>
          {device.current ? (
            <Chip tone="gold" label={t('settings.thisDevice')} />
          ) : (
            <Button
              kind="danger"
              size="small"
              busy={device.isLeaving}
              label={t('settings.deviceUnlink')}
              onPress={onSignOut}
            />
          )}
        </View>
      </View>
    </View>
  );
}

/**
 * `as const` keeps words such as 'numeric' as exact types, which the date options ask for; plain
 * strings would not compile.
 */
const DATE = { day: 'numeric', month: 'short', year: 'numeric' } as const;

const styles = StyleSheet.create({
  item: { flexDirection: 'row', gap: 12, padding: space.md },
  texts: { flex: 1, minWidth: 0 },
  end: { flexDirection: 'row', marginTop: space.sm },
});
