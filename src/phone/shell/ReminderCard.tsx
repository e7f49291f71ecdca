/*
 * Shows a due reminder as a card over the whole interface. The hook supplies the current toast and
 * a sequence number; the outer component decides whether there is a card at all, the inner one
 * words and places it. A tap only dismisses the toast in the shared store, after which the hook
 * has none and the card goes.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { phoneChannelName } from '@/data/phoneLists';
import { dismissReminderToast, type ReminderToast, toastPlace } from '@/data/sports/reminderToasts';
import { useReminderToast } from '@/data/sports/useReminderToast';
import { LongText } from '@/native/LongText';
import { animation } from '@/native/motion';
import { OverAll } from '@/native/over/OverAll';
import { Touchable } from '@/native/touch/Touchable';
import { BellIcon } from '@/phone/ui/icons';
import { colors, mradius, space, text } from '@/phone/ui/theme';

/** Says over whatever shows that what the user asked to be reminded of begins. A tap takes it away. */
export function ReminderCard() {
  // The hook is handed the phone's way of naming a channel, as the toasts themselves aren't tied
  // to this interface. The seq serves as the card's key: a new number mounts a new card, so its
  // entrance plays again even when one reminder directly replaces another.
  const { toast, seq } = useReminderToast(phoneChannelName);
  if (!toast) return null;
  return (
    <OverAll>
      <Card key={seq} toast={toast} />
    </OverAll>
  );
}

function Card({ toast }: { toast: ReminderToast }) {
  const { t } = useTranslation();
  const { top } = useSafeAreaInsets();
  // May be empty; the third line is then left out and the card gets lower.
  const place = toastPlace(toast, t);
  return (
    <View role="alert" style={[styles.place, { marginTop: top + space.sm }]}>
      <Touchable pressedOpacity={0.82} onPress={dismissReminderToast} style={styles.card}>
        <View style={styles.bell}>
          <BellIcon size={16} color={colors.accent} />
        </View>
        <View style={styles.texts}>
          <Text numberOfLines={1} style={styles.kicker}>
            {t('reminders.toastKicker')}
          </Text>
          <LongText lines={2} style={text.strong}>
            {t(toast.titleKey, toast.titleParams)}
          </LongText>
          {!!place && (
            <Text numberOfLines={1} style={text.small}>
              {place}
            </Text>
          )}
        </View>
      </Touchable>
    </View>
  );
}

/**
 * The card slides down 16 px into its place while it fades in, within 240 ms. Both it and its
 * texts can shrink, so a long title wraps inside the screen's width instead of pushing the card
 * past it. The bell's radius is half its 32 px, which makes a circle.
 */
const styles = StyleSheet.create({
  place: {
    maxWidth: '100%',
    paddingHorizontal: 14,
    ...animation({ from: { opacity: 0, transform: 'translateY(-16px)' } }, 240, {
      easing: 'cubic-bezier(0.33, 1, 0.68, 1)',
    }),
  },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 10,
    paddingHorizontal: 12,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.outline,
    borderRadius: mradius.lg,
    backgroundColor: colors.surfaceRaised,
    boxShadow: '0 5px 24px rgba(0,0,0,0.5)',
    pointerEvents: 'auto',
  },
  bell: {
    width: 32,
    height: 32,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 16,
    backgroundColor: colors.accentSoft,
  },
  texts: { flexShrink: 1, gap: 2 },
  kicker: { ...text.kicker, color: colors.accent },
});
