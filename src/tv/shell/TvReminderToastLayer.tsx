/*
 * Draws the current reminder as a card at the right edge, at the top or at the bottom. The hook
 * delivers the toast together with a number, and gets from here the function that turns a channel
 * ref into a name. The card only translates the keys that the toast carries. It holds nothing that
 * can be pressed or focused, so the page or player beneath keeps the focus.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useCatalogStore } from '@/data/catalog/catalogStore';
import { channelByRef } from '@/data/channels';
import { type ReminderToast, toastPlace } from '@/data/sports/reminderToasts';
import { useReminderToast } from '@/data/sports/useReminderToast';
import { animation } from '@/native/motion';
import { BellIcon } from '@/tv/ui/icons';
import { text, theme, tvMetrics } from '@/tv/ui/theme';

/** At most. */
export const REMINDER_WIDTH = 316;

/** Says in a corner that what the user asked to be reminded of begins: the lower one where the upper has buttons. */
export function TvReminderToastLayer({ isLow }: { isLow: boolean }) {
  // The lookup is defined outside the component, so the hook is given the same function with each
  // render.
  const { toast, seq } = useReminderToast(channelName);
  // A new seq is a new key: React mounts a fresh card, and the entrance plays again even when one
  // toast directly follows another.
  return toast && <Toast key={seq} toast={toast} isLow={isLow} />;
}

/**
 * Reads the store at the moment of the call instead of subscribing, so a change in the channels
 * doesn't redraw the layer. A ref that is not found gives null.
 */
const channelName = (ref: string) => channelByRef(useCatalogStore.getState().channels, ref)?.name ?? null;

function Toast({ toast, isLow }: { toast: ReminderToast; isLow: boolean }) {
  const { t } = useTranslation();
  // The place is optional: without one the card has two texts instead of three.
  const place = toastPlace(toast, t);
  return (
    <View style={[styles.card, isLow ? styles.low : styles.high]}>
      <View style={styles.bell}>
        <BellIcon size={15} color={colors.accent} />
      </View>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.kicker}>
          {t('reminders.toastKicker')}
        </Text>
        <Text numberOfLines={2} style={styles.title}>
          {t(toast.titleKey, toast.titleParams)}
        </Text>
        {place && (
          <Text numberOfLines={1} style={styles.place}>
            {place}
          </Text>
        )}
      </View>
    </View>
  );
}

const { colors } = theme;

/**
 * The card sets only its distance from the right; high or low adds the vertical one, and without
 * either it would have none. It slides down from 14 px above its place in both corners. The bell's
 * ground is a circle because its radius, 15, is half of its side.
 */
const styles = StyleSheet.create({
  card: {
    position: 'absolute',
    zIndex: 101, // over the player: that is where somebody looks
    right: tvMetrics.overscanX,
    maxWidth: REMINDER_WIDTH,
    flexDirection: 'row',
    gap: 12,
    padding: 12,
    borderRadius: theme.radius.md,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.outline,
    backgroundColor: colors.surfaceRaised,
    boxShadow: '0 12px 32px rgba(0,0,0,0.5)',
    pointerEvents: 'none',
    ...animation({ from: { opacity: 0, transform: 'translateY(-14px)' } }, 260, {
      easing: 'cubic-bezier(0.33, 1, 0.68, 1)',
    }),
  },
  high: { top: tvMetrics.overscanY },
  low: { bottom: tvMetrics.overscanY },
  bell: {
    width: 30,
    height: 30,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 15,
    backgroundColor: colors.accentSoft,
  },
  texts: { flexShrink: 1, gap: 2 },
  kicker: { ...text.kicker, color: colors.accent },
  title: text.strong,
  place: text.small,
});
