/*
 * Shows the wordmark pulsing in the middle of an empty screen, and reads no state, so whoever
 * mounts it decides when it goes.
 */
import { StyleSheet, View } from 'react-native';
import { BrandWordmark } from '@/drawings/BrandWordmark';
import { animation } from '@/native/motion';
import { FocusHolder } from '@/tv/ui/StateMessage';
import { theme } from '@/tv/ui/theme';

/** While the stored library is read. */
export function TvSplash() {
  return (
    <View style={styles.screen}>
      <FocusHolder />
      <View style={styles.pulse}>
        <BrandWordmark height={34} color={theme.colors.textPrimary} />
      </View>
    </View>
  );
}

/**
 * The pulse stops at 0.55, so the wordmark stays visible throughout.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: theme.colors.bg },
  pulse: animation({ from: { opacity: 1 }, to: { opacity: 0.55 } }, 900, {
    easing: 'ease-in-out',
    swings: true,
  }),
});
