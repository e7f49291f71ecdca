/*
 * Shows a trailer in a web frame within a bottom sheet, with a link below or beside it that opens
 * the trailer's own page. The size of the frame is worked out from the window on each draw, so it
 * follows when the phone is turned.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { type Trailer, trailerFrameUrl, trailerWatchUrl } from '@/data/titles/trailers';
import { openUrl } from '@/native/openUrl';
import { Touchable } from '@/native/touch/Touchable';
import { WebFrame } from '@/native/WebFrame';
import { useSilence } from '@/phone/player/shownPlayer';
import { BottomSheet } from '@/phone/ui/BottomSheet';
import { colors, mradius, space, TOUCH, text } from '@/phone/ui/theme';

type TrailerSheetProps = { title: string; trailer: Trailer; isOpen: boolean; onClose: () => void };

/** The trailer plays in the page, and is gone when the sheet is. */
export function TrailerSheet({ title, trailer: { key, name }, isOpen, onClose }: TrailerSheetProps) {
  const { t } = useTranslation();
  const { width, height } = useWindowDimensions();
  // Follows `isOpen` and not the mounting, since the button keeps this component mounted while the
  // sheet is closed.
  useSilence(isOpen);
  const isTurned = width > height; // there is no room below the trailer
  // The smaller of two widths: what the window has between its margins, and what a 16:9 picture
  // may take of the height. Turned at 800 by 400, the height allows 0.4 * 400 = 160, so the frame
  // is about 284 wide.
  const frameWidth = Math.min(width - 2 * space.md, ((isTurned ? 0.4 : 0.5) * height * 16) / 9);
  return (
    <BottomSheet isOpen={isOpen} onClose={onClose} title={title} hint={name ?? undefined}>
      <View style={isTurned && styles.row}>
        <View style={[styles.frame, { width: frameWidth, height: (frameWidth * 9) / 16 }]}>
          <WebFrame url={trailerFrameUrl(key)} title={`${t('tv.detail.trailer')} · ${title}`} />
        </View>
        <Touchable role="link" onPress={() => openUrl(trailerWatchUrl(key))} style={styles.link}>
          <Text style={styles.linkText}>{t('tv.detail.watchOnYoutube')}</Text>
        </Touchable>
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', justifyContent: 'center' },
  frame: {
    alignSelf: 'center',
    marginTop: space.sm,
    borderRadius: mradius.md,
    backgroundColor: '#000000',
    overflow: 'hidden',
  },
  link: { alignSelf: 'center', height: TOUCH, justifyContent: 'center', paddingHorizontal: space.md },
  linkText: { ...text.label, color: colors.accent, fontWeight: '700' },
});
