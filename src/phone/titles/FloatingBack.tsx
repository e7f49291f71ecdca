import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { BackButton } from '@/phone/ui/PageHeader';
import { space, TOUCH } from '@/phone/ui/theme';

/** The way back from a page that begins with a picture. It stays when that scrolls away. */
export function FloatingBack() {
  const { top } = useSafeAreaInsets();
  return (
    <View style={[styles.circle, { top: top + space.xs }]}>
      <BackButton />
    </View>
  );
}

const styles = StyleSheet.create({
  circle: {
    position: 'absolute',
    left: space.sm,
    width: TOUCH,
    height: TOUCH,
    paddingLeft: 12, // what a header's button is moved by
    borderRadius: TOUCH / 2,
    backgroundColor: 'rgba(26,26,29,0.85)',
  },
});
