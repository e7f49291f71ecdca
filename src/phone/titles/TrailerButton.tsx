/*
 * Draws a pill in the upper right corner that opens the trailer in a sheet. The button owns
 * whether the sheet is open, and the sheet asks to be closed through `onClose`. The sheet is
 * mounted along with the button, also while closed.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { Trailer } from '@/data/titles/trailers';
import { Touchable } from '@/native/touch/Touchable';
import { PlayIcon } from '@/phone/ui/icons';
import { colors, mradius, space, TOUCH, text } from '@/phone/ui/theme';
import { TrailerSheet } from './TrailerSheet';

/** On the picture, where it moves nothing when it comes. */
export function TrailerButton({ title, trailer }: { title: string; trailer: Trailer }) {
  const { t } = useTranslation();
  // Added to the pill's offset to keep it below the status bar or a notch: an inset of 47 puts it
  // at 47 plus `space.xs`.
  const { top } = useSafeAreaInsets();
  const [isOpen, setOpen] = useState(false);
  return (
    <>
      <Touchable onPress={() => setOpen(true)} style={[styles.pill, { top: top + space.xs }]}>
        <PlayIcon size={14} color={colors.textPrimary} />
        <Text style={styles.label}>{t('tv.detail.trailer')}</Text>
      </Touchable>
      <TrailerSheet title={title} trailer={trailer} isOpen={isOpen} onClose={() => setOpen(false)} />
    </>
  );
}

/**
 * The absolute position takes the pill out of the layout, so its siblings stay where they are.
 */
const styles = StyleSheet.create({
  pill: {
    position: 'absolute',
    right: space.sm,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    height: TOUCH,
    paddingHorizontal: space.md,
    borderRadius: mradius.pill,
    backgroundColor: 'rgba(26,26,29,0.85)',
  },
  label: { ...text.label, fontWeight: '700' },
});
