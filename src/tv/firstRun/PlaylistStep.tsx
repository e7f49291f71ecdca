/*
 * Asks for the first playlist, or reports the one that is already there. `useFirstPlaylist`
 * supplies the form, the number found and whether an answer is awaited, and these choose between a
 * spinner, the form and `Found`. `Found` shows the number for a moment and then continues without
 * a key press.
 */
import { useEffect, useEffectEvent } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useFirstPlaylist } from '@/data/firstRun/firstPlaylist';
import { PlaylistFields } from '@/tv/shell/PlaylistFields';
import { CheckIcon } from '@/tv/ui/icons';
import { FocusHolder } from '@/tv/ui/StateMessage';
import { TvButton } from '@/tv/ui/TvButton';
import { theme } from '@/tv/ui/theme';
import type { StepProps } from './FirstRun';
import { StepFrame } from './StepFrame';

/** The first list, without which there is nothing to watch. One that is there already leads on by itself. */
export function PlaylistStep(props: StepProps) {
  const { step, isReturn, onContinue, onEnd } = props;
  const { t } = useTranslation();
  const { form, found, isWaiting } = useFirstPlaylist(isReturn, onContinue);
  // Once anything is found the form is gone, whatever state it was in.
  if (found > 0) return <Found {...props} count={found} />;
  // While waiting there is no form to send, so its button is left out and skipping takes the
  // focus. Skipping here goes to the next step, while the frame's own button ends the whole setup.
  return (
    <StepFrame
      step={step}
      title={t('tv.onboarding.playlistTitle')}
      subtitle={t('tv.onboarding.playlistBody')}
      onEnd={onEnd}
      actions={
        <>
          {!isWaiting && (
            <TvButton
              stretch
              size="large"
              busy={form.isBusy}
              label={t('tv.onboarding.addAndContinue')}
              onSelect={form.submit}
            />
          )}
          <TvButton
            autoFocus={isWaiting}
            kind="ghost"
            label={t('tv.onboarding.skipForNow')}
            onSelect={onContinue}
          />
        </>
      }
    >
      {isWaiting ? (
        <ActivityIndicator size="large" color={theme.colors.accent} style={styles.waiting} />
      ) : (
        <View style={styles.form}>
          <PlaylistFields state={form} />
        </View>
      )}
    </StepFrame>
  );
}

/**
 * Long enough to read the message before the step changes.
 */
const READ_MS = 1600;

function Found({ step, onContinue, onEnd, count }: StepProps & { count: number }) {
  const { t } = useTranslation();
  // Calls the newest `onContinue` without making it a dependency. As a dependency, a new function
  // from the parent would start the wait over.
  const goOn = useEffectEvent(onContinue);
  useEffect(() => {
    // However often the list changes meanwhile, which it does while it is taken in.
    const timer = setTimeout(() => goOn(), READ_MS);
    // Whoever ends the setup within the 1.6 seconds unmounts this, and the timer must not continue
    // the steps after that.
    return () => clearTimeout(timer);
  }, []);
  // Has no actions, so the badge holds the focus in their place.
  return (
    <StepFrame
      step={step}
      title={t('tv.onboarding.playlistFoundTitle')}
      subtitle={t('tv.onboarding.playlistFoundBody', { count })}
      onEnd={onEnd}
    >
      <View style={styles.badge}>
        <CheckIcon size={30} color={theme.colors.accent} />
        <FocusHolder autoFocus />
      </View>
    </StepFrame>
  );
}

/**
 * The radius of 32 is half of the badge's 64, which makes it a circle.
 */
const styles = StyleSheet.create({
  waiting: { alignSelf: 'flex-start', marginTop: 60, marginLeft: 60 },
  form: { width: 380 },
  badge: {
    width: 64,
    height: 64,
    alignItems: 'center',
    justifyContent: 'center',
    marginTop: 40,
    borderWidth: 1.5,
    borderColor: theme.colors.accent,
    borderRadius: 32,
    backgroundColor: theme.colors.accentSoft,
  },
});
