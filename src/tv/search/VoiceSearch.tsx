/*
 * Draws a microphone button and, while a recognition runs, a modal with the words heard so far and
 * a disc whose halo follows the sound level. A press starts `listen`, which feeds partial words
 * and levels into `listening` and hands a final text to `onHeard`. The cancel button and the
 * modal's close request only call `cancelSpeech`; the modal itself goes when the pending `listen`
 * settles and its `finally` sets `listening` to null.
 */
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { createTimer } from '@/app/timer';
import { SpringView } from '@/native/focus/SpringView';
import { Modal } from '@/native/Modal';
import { cancelSpeech, recognizeSpeech, SpeechUnavailable } from '@/native/speech';
import { FocusFill } from '@/tv/ui/FocusFill';
import { MicIcon } from '@/tv/ui/icons';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';

const HINT_MS = 4000;

/** Types what is said. Where nothing can listen, it says so for a moment. */
export function VoiceSearch({ onHeard }: { onHeard: (text: string) => void }) {
  const { t, i18n } = useTranslation();
  /** What is heard just now; null while nobody listens. */
  const [listening, setListening] = useState<{ partial: string; level: number } | null>(null);
  const [isUnavailable, setUnavailable] = useState(false);
  // `createTimer` is passed uncalled, so React makes one timer on mount and keeps it across
  // renders.
  const [hint] = useState(createTimer);
  useEffect(
    () => () => {
      // Leaving the screen stops both, so no timer or recognition outlives the component.
      hint.stop();
      cancelSpeech();
    },
    [hint],
  );

  async function listen() {
    setUnavailable(false);
    setListening({ partial: '', level: 0 });
    // Merges one changed field into the state: level 0.4 stays when a new partial comes in. Once
    // `listening` is null it stays null, so a late callback can't open the modal again.
    const note = (heard: object) => setListening((known) => known && { ...known, ...heard });
    try {
      const heard = await recognizeSpeech(i18n.language, {
        onPartial: (partial) => note({ partial }),
        onLevel: (level) => note({ level }),
      });
      // An empty result is dropped, so `onHeard` gets only text with something in it.
      if (heard) onHeard(heard);
    } catch (error) {
      // Only the lack of speech recognition becomes a hint; any other error rejects the promise of
      // `listen`, after `finally` has closed the modal.
      if (!(error instanceof SpeechUnavailable)) throw error;
      setUnavailable(true);
      hint.start(HINT_MS, () => setUnavailable(false));
    } finally {
      setListening(null);
    }
  }

  return (
    <>
      <FocusFill
        radius={theme.radius.pill}
        accessibilityLabel={t('search.voice')}
        onPress={() => void listen()}
        style={styles.button}
      >
        {({ ink }) => <MicIcon size={20} color={ink?.color ?? theme.colors.textPrimary} />}
      </FocusFill>
      {isUnavailable && <Text style={text.small}>{t('search.voiceUnavailable')}</Text>}
      {listening && (
        <Modal scrim="rgba(0,0,0,0.82)" onRequestClose={cancelSpeech}>
          <View style={styles.sheet}>
            <View style={styles.disc}>
              <SpringView scale={0.35 + 0.65 * listening.level} style={styles.halo} />
              <MicIcon size={34} color={theme.colors.focusInk} />
            </View>
            <Text numberOfLines={2} style={styles.heard}>
              {listening.partial || t('search.voiceListening')}
            </Text>
            <View>
              <TvButton autoFocus kind="ghost" label={t('common.cancel')} onSelect={cancelSpeech} />
            </View>
          </View>
        </Modal>
      )}
    </>
  );
}

const DISC = 76;
/**
 * The halo is scaled by 0.35 + 0.65 * level: 52.5 wide at level 0, hidden behind the disc of 76,
 * and the full 150 at level 1. The disc's margin of (150 - 76) / 2 = 37 keeps that room free, so
 * the halo doesn't reach the text below.
 */
const HALO = 150;

const styles = StyleSheet.create({
  button: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.colors.control,
  },
  sheet: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: theme.spacing.lg },
  disc: {
    width: DISC,
    height: DISC,
    margin: (HALO - DISC) / 2,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: DISC,
    backgroundColor: theme.colors.accent,
  },
  halo: {
    position: 'absolute',
    zIndex: -1,
    width: HALO,
    height: HALO,
    borderRadius: HALO,
    backgroundColor: theme.colors.accentSoft,
  },
  heard: { ...text.detailTitle, maxWidth: 620, minHeight: 62, textAlign: 'center' },
});
