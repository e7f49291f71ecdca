/*
 * Draws a dialog over a channel with a column of rows: watching, adding to or removing from the
 * list, then whatever the caller adds. The follow state is read here and toggled here, while the
 * other rows run the caller's own handlers. A press counts only once isArmed is set. The sheet
 * holds no open state of its own, so the caller removes it.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { ChannelDto } from '@/api/contracts/catalog';
import { useArmed } from '@/app/useArmed';
import { setFollowed, useIsFollowed } from '@/data/follows';
import { channelSavedAs } from '@/data/savedAs';
import { Modal } from '@/native/Modal';
import { Chip } from '@/tv/ui/Chip';
import { FocusFill } from '@/tv/ui/FocusFill';
import { LogoBox } from '@/tv/ui/LogoBox';
import { text, theme } from '@/tv/ui/theme';

type SheetAction = { label: string; onPress: () => void };

type ChannelSheetProps = {
  channel: ChannelDto;
  /** One of its programmes, when the sheet is about that. */
  programme?: { title: string; time: string; chip?: string };
  /**
   * Kept apart from the other actions because it is always the first row, which is the one that
   * takes the focus.
   */
  watch: SheetAction;
  /** After watching and the favorites. */
  actions: readonly SheetAction[];
  /**
   * Called when the modal asks to close. Pressing a row does not call it, so an action that should
   * end the sheet must do so in its own onPress.
   */
  onClose: () => void;
};

/** What can be done with a channel, and with a programme of it. */
export function ChannelSheet(props: ChannelSheetProps) {
  const { channel, programme, watch, actions, onClose } = props;
  const { t } = useTranslation();
  // The same target is used for reading and for writing, so the label and the toggle speak of one
  // saved entry.
  const target = channelSavedAs(channel);
  const isFollowed = useIsFollowed(target);
  const toggle = () => void setFollowed(target, !isFollowed).catch(() => {}); // the star shows what holds
  // A ref that is read at the moment of the press, not at render. Until it is true, presses on the
  // rows do nothing.
  const isArmed = useArmed();
  // The order is fixed: with one extra action, watch is row 0, the list toggle row 1 and the extra
  // row 2. After a toggle the label of row 1 changes but its key stays 1, so the row is not
  // mounted anew.
  const rows: SheetAction[] = [
    watch,
    { label: t(isFollowed ? 'watchlist.remove' : 'tv.home.addToList'), onPress: toggle },
    ...actions,
  ];
  return (
    <Modal onRequestClose={onClose}>
      <View style={styles.scrim}>
        <View style={styles.card}>
          <View style={styles.head}>
            <LogoBox url={channel.logoUrl} name={channel.name} size={48} />
            <View style={styles.names}>
              {programme?.chip && (
                <View style={styles.chips}>
                  <Chip tone="gold" label={programme.chip} />
                </View>
              )}
              <Text numberOfLines={2} style={styles.title}>
                {programme?.title || channel.name}
              </Text>
              <Text numberOfLines={1} style={styles.facts}>
                {[channel.number, channel.name].filter(Boolean).join(' · ')}
              </Text>
              {programme && <Text style={styles.facts}>{programme.time}</Text>}
            </View>
          </View>
          {rows.map(({ label, onPress }, i) => (
            <FocusFill
              // biome-ignore lint/suspicious/noArrayIndexKey: a row whose label changes stays the same row
              key={i}
              autoFocus={i === 0}
              radius={theme.radius.sm}
              onPress={() => isArmed.current && onPress()}
              style={styles.row}
            >
              {({ ink }) => (
                <Text numberOfLines={1} style={[styles.label, ink]}>
                  {label}
                </Text>
              )}
            </FocusFill>
          ))}
        </View>
      </View>
    </Modal>
  );
}

const { colors, radius } = theme;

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
  chips: { flexDirection: 'row' },
  title: text.page,
  facts: text.small,
  row: { height: 44, justifyContent: 'center', paddingHorizontal: 14 },
  label: { ...text.body, fontWeight: '600' },
});
