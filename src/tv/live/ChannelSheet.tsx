import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { channelRef } from '@/data/channels';
import { setFollowed, useIsFollowed } from '@/data/follows';
import { Modal } from '@/native/Modal';
import { FocusFill } from '@/tv/ui/FocusFill';
import { LogoBox } from '@/tv/ui/LogoBox';
import { text, theme, tvType } from '@/tv/ui/theme';

type ChannelSheetProps = { channel: ChannelDto; onWatch: () => void; onClose: () => void };

/** What can be done with a channel. */
export function ChannelSheet({ channel, onWatch, onClose }: ChannelSheetProps) {
  const { t } = useTranslation();
  const target = { entityType: 'channel', entityRef: channelRef(channel) } as const;
  const isFollowed = useIsFollowed(target);
  const toggle = () => void setFollowed({ ...target, label: channel.name }, !isFollowed).catch(() => {}); // the star shows what holds
  return (
    <Modal onRequestClose={onClose}>
      <View style={styles.scrim}>
        <View style={styles.card}>
          <View style={styles.head}>
            <LogoBox url={channel.logoUrl} name={channel.name} size={48} />
            <View style={styles.names}>
              <Text numberOfLines={2} style={styles.title}>
                {channel.name}
              </Text>
              {!!channel.number && <Text style={styles.number}>{channel.number}</Text>}
            </View>
          </View>
          <SheetRow autoFocus label={t('common.watch')} onPress={onWatch} />
          <SheetRow label={t(isFollowed ? 'watchlist.remove' : 'tv.home.addToList')} onPress={toggle} />
        </View>
      </View>
    </Modal>
  );
}

type SheetRowProps = { label: string; autoFocus?: boolean; onPress: () => void };

const SheetRow = ({ label, autoFocus, onPress }: SheetRowProps) => (
  <FocusFill autoFocus={autoFocus} radius={theme.radius.sm} onPress={onPress} style={styles.row}>
    {({ ink }) => (
      <Text numberOfLines={1} style={[styles.label, ink]}>
        {label}
      </Text>
    )}
  </FocusFill>
);

const { colors, fonts, radius } = theme;

const styles = StyleSheet.create({
  scrim: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(0,0,0,0.72)' },
  card: {
    width: 440,
    padding: 16,
    borderRadius: radius.lg,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.outline,
    backgroundColor: colors.surface,
  },
  head: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    marginBottom: 12,
    paddingBottom: 14,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.outline,
  },
  names: { flex: 1, gap: 2 },
  title: text.page,
  number: { color: colors.textSecondary, fontFamily: fonts.mono, fontSize: tvType.small },
  row: { height: 44, justifyContent: 'center', paddingHorizontal: 14 },
  label: { ...text.body, fontWeight: '600' },
});
