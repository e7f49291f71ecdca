import type { RefObject } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useIsScrolledOut } from '@/native/useIsScrolledOut';
import { BackButton } from '@/phone/ui/PageHeader';
import { colors, space, TOUCH } from '@/phone/ui/theme';

/** The way back from a page that begins with a picture. Once that has scrolled away, nothing else goes on below it. */
export function FloatingBack({ picture }: { picture: RefObject<View | null> }) {
  const { top } = useSafeAreaInsets();
  const isBar = useIsScrolledOut(picture);
  return (
    <>
      {isBar && <View style={[styles.bar, { height: top + TOUCH + 2 * space.xs }]} />}
      <View style={[styles.circle, { top: top + space.xs }]}>
        <BackButton />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  bar: { position: 'absolute', top: 0, right: 0, left: 0, backgroundColor: colors.bg },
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
