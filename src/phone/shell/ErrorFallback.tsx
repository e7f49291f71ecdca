/*
 * Tells the user that a page crashed and offers the ways out. It decides nothing itself: retry and
 * back are callbacks of whoever draws it, and the error is only read for its message.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { Touchable } from '@/native/touch/Touchable';
import { colors, fonts, mradius, space, TOUCH, text } from '@/phone/ui/theme';

/**
 * Without onBack there is no back button, and retry stands alone.
 */
type ErrorFallbackProps = { error: unknown; onBack?: () => void; onRetry: () => void };

/** In place of a page that failed. */
export function ErrorFallback({ error, onBack, onRetry }: ErrorFallbackProps) {
  const { t } = useTranslation();
  // Thrown values that aren't an Error have no line of their own. An Error with an empty message
  // has none either: the !! below turns '' into false, as React Native doesn't accept a bare
  // string outside a Text.
  const message = error instanceof Error ? error.message : null;
  return (
    <View style={styles.page}>
      <Text style={styles.title}>{t('m.error.crashTitle')}</Text>
      <Text style={styles.body}>{t('m.error.crashBody')}</Text>
      {!!message && (
        <Text numberOfLines={4} style={styles.message}>
          {message}
        </Text>
      )}
      <View style={styles.buttons}>
        {onBack && (
          <Touchable onPress={onBack} style={[styles.button, styles.back]}>
            <Text style={text.strong}>{t('common.back')}</Text>
          </Touchable>
        )}
        <Touchable onPress={onRetry} style={[styles.button, styles.retry]}>
          <Text style={[text.strong, styles.onAccent]}>{t('common.retry')}</Text>
        </Touchable>
      </View>
    </View>
  );
}

/**
 * The gap between the buttons comes from their margins: half of space.sm at each side adds up to
 * one space.sm between two, and a single button still sits in the middle.
 */
const styles = StyleSheet.create({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: space.xl,
    backgroundColor: colors.bg,
  },
  title: { ...text.title, textAlign: 'center' },
  body: { ...text.body, marginTop: space.sm, color: colors.textSecondary, textAlign: 'center' },
  message: {
    ...text.caption,
    marginTop: space.md,
    fontFamily: fonts.mono,
    opacity: 0.7,
    textAlign: 'center',
  },
  buttons: { flexDirection: 'row', marginTop: space.lg },
  button: {
    minHeight: TOUCH,
    justifyContent: 'center',
    marginHorizontal: space.sm / 2,
    paddingHorizontal: space.lg,
    borderRadius: mradius.pill,
    borderWidth: StyleSheet.hairlineWidth,
  },
  back: { borderColor: colors.outline },
  retry: { borderColor: colors.accent, backgroundColor: colors.accent },
  onAccent: { color: colors.bg },
});
