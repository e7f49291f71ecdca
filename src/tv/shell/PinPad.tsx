/*
 * Shows a modal number pad and hands what is typed to the adult lock. The digits live in
 * useAdultLock and not here: press gives typePin the whole new string, and the digits that come
 * back fill the dots. At the last place press also starts checkPin, whose progress and error
 * arrive through the same hook. The keys on the screen and those of the remote share press, and
 * both ways of closing the pad end in cancelPin.
 */
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { cancelPin, checkPin, typePin, useAdultLock } from '@/data/adultLock';
import { PIN_LENGTH } from '@/data/adultMode';
import { Modal } from '@/native/Modal';
import { useRemoteEvents } from '@/native/remote';
import { FocusFill } from '@/tv/ui/FocusFill';
import { LockIcon } from '@/tv/ui/icons';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';

const ERASE = '⌫';
/**
 * The null leaves a gap of a key's width, which keeps the 0 in the middle column.
 */
const KEYS = [
  ['1', '2', '3'],
  ['4', '5', '6'],
  ['7', '8', '9'],
  [null, '0', ERASE],
];

/** Asks for the PIN of adult content, and unlocks it for this run of the app. */
export const PinPad = () => (
  <Modal onRequestClose={cancelPin}>
    <PinCard />
  </Modal>
);

function PinCard() {
  const { t } = useTranslation();
  const { digits, isBusy, errorKey } = useAdultLock();
  const press = (key: string) => {
    // Built from the digits of the latest render: "12" and the key 3 give "123". Erasing an empty
    // string leaves it empty.
    typePin(key === ERASE ? digits.slice(0, -1) : digits + key);
    // digits still has its value from before this key, hence the minus one: for a PIN of 4 places
    // the check starts when digits holds 3. checkPin is given no digits, so typePin has to come
    // before it.
    if (digits.length === PIN_LENGTH - 1) void checkPin();
  };

  // The remote's own digits type as well.
  useRemoteEvents(({ type }) => {
    // Lets through only a type that is exactly one digit, so events such as "up" or "select" don't
    // type anything.
    if (/^\d$/.test(type)) press(type);
  });

  // The error line holds a space while there is no error, so it keeps its height and the keys
  // below don't jump. The spinner is positioned outside the flow for a like reason: the dots stay
  // centred when it appears.
  return (
    <View style={styles.scrim}>
      <View style={styles.card}>
        <View style={styles.badge}>
          <LockIcon size={18} color={colors.accent} />
        </View>
        <Text style={styles.title}>{t('adult.pinTitle')}</Text>
        <Text style={styles.body}>{t('adult.pinBody')}</Text>
        <View style={styles.dots}>
          {Array.from({ length: PIN_LENGTH }, (_, i) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: a dot is its place
            <View key={i} style={[styles.dot, i < digits.length && styles.filledDot]} />
          ))}
          {isBusy && <ActivityIndicator size="small" color={colors.accent} style={styles.spinner} />}
        </View>
        <Text style={styles.error}>{errorKey ? t(errorKey) : ' '}</Text>
        {KEYS.map((row) => (
          <View key={row.join()} style={styles.row}>
            {row.map((key) =>
              key === null ? (
                <View key="gap" style={styles.gap} />
              ) : (
                <PinKey key={key} label={key} onPress={() => press(key)} />
              ),
            )}
          </View>
        ))}
        <View style={styles.cancel}>
          <TvButton kind="ghost" size="compact" label={t('common.cancel')} onSelect={cancelPin} />
        </View>
      </View>
    </View>
  );
}

/** The focus begins in the middle, where every digit is near. */
const PinKey = ({ label, onPress }: { label: string; onPress: () => void }) => (
  <FocusFill autoFocus={label === '5'} radius={theme.radius.sm} onPress={onPress} style={styles.key}>
    {({ ink }) => <Text style={[text.strong, ink]}>{label}</Text>}
  </FocusFill>
);

const { colors, radius } = theme;
/**
 * Shared by the keys and the gap. The gap adds the width of the focus ring on both sides to match
 * a whole key: a ring of 2 would make it 64 + 4 = 68.
 */
const KEY = { width: 64, height: 36 };

const styles = StyleSheet.create({
  scrim: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(0,0,0,0.8)' },
  card: {
    width: 320,
    alignItems: 'center',
    padding: 20,
    borderRadius: radius.lg,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: colors.outline,
    backgroundColor: colors.surface,
  },
  badge: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.md,
    backgroundColor: colors.accentSoft,
  },
  title: { ...text.page, marginTop: 10 },
  body: { ...text.small, maxWidth: 250, marginTop: 4, lineHeight: 18, textAlign: 'center' },
  dots: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: 14, height: 16 },
  dot: { width: 10, height: 10, borderRadius: 5, borderWidth: 1, borderColor: colors.textSecondary },
  filledDot: { backgroundColor: colors.accent, borderColor: colors.accent },
  spinner: { position: 'absolute', right: -30 },
  error: { ...text.small, marginVertical: 6, color: colors.danger, textAlign: 'center' },
  row: { flexDirection: 'row', gap: 2, marginBottom: 1 },
  gap: { width: KEY.width + 2 * theme.focus.ringWidth },
  key: {
    ...KEY,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.control,
  },
  cancel: { marginTop: 10 },
});
