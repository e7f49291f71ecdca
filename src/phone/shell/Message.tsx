import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { create } from 'zustand';
import { messageKeyOf } from '@/app/messageKeyOf';
import { animation } from '@/native/motion';
import { colors, mradius, space, text } from '@/phone/ui/theme';
import { BAR_HEIGHT } from './TabBar';

const SHOWN_MS = 4000;

const useMessage = create<{ textKey: string | null; at: number }>(() => ({ textKey: null, at: 0 }));

/** Says in one line, over whichever page, why something the user wanted didn't happen. */
export function showMessage(textKey: string) {
  if (textKey === 'errors.session_revoked') return; // has a notice of its own
  useMessage.setState({ textKey, at: Date.now() });
}

/** The same for what the service refused or didn't answer. */
export const showFailure = (error: unknown) => showMessage(messageKeyOf(error));

/** The phone's interface has it once. */
export function Message() {
  const { t } = useTranslation();
  const { bottom } = useSafeAreaInsets();
  const { textKey, at } = useMessage();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the same message again stays its full time
  useEffect(() => {
    if (!textKey) return;
    const gone = setTimeout(() => useMessage.setState({ textKey: null }), SHOWN_MS);
    return () => clearTimeout(gone);
  }, [textKey, at]);
  if (!textKey) return null;
  return (
    <View key={at} style={[styles.place, { bottom: bottom + BAR_HEIGHT + space.md }]}>
      <Text role="alert" style={styles.message}>
        {t(textKey)}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  place: {
    position: 'absolute',
    right: space.md,
    left: space.md,
    alignItems: 'center',
    pointerEvents: 'none',
    ...animation({ from: { opacity: 0, transform: 'translateY(12px)' } }, 180),
  },
  message: {
    ...text.body,
    maxWidth: 480,
    paddingHorizontal: space.md,
    paddingTop: 12,
    paddingBottom: 12,
    marginBottom: 0,
    borderWidth: 1,
    borderColor: colors.outline,
    borderRadius: mradius.md,
    backgroundColor: colors.surfaceRaised,
    overflow: 'hidden',
  },
});
