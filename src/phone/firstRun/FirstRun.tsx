/*
 * Walks a new user through the steps in `STEPS`, one at a time. `useSteps` holds the place in the
 * list, and the step on show moves it with `onContinue` or leaves the whole run with `onEnd`. The
 * header and the back key of the phone share one rule for going back, so the two can't disagree.
 */
import type { ComponentType } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { useSteps } from '@/data/firstRun/useSteps';
import { useHardwareBack } from '@/native/back';
import { animation } from '@/native/motion';
import { BesideNotch } from '@/phone/shell/BesideNotch';
import { ErrorBoundary } from '@/phone/shell/ErrorBoundary';
import { DoneStep } from './DoneStep';
import { FavoritesStep } from './FavoritesStep';
import { LanguageStep } from './LanguageStep';
import { PlaylistStep } from './PlaylistStep';
import { SignInStep } from './SignInStep';
import { StepHeader } from './StepHeader';
import { WelcomeStep } from './WelcomeStep';

export type StepProps = {
  /** The user has been here before. */
  isReturn: boolean;
  onContinue: () => void;
  onEnd: () => void;
};

/**
 * `useSteps` isn't told how many there are. A step added or taken away here must fit the range of
 * `index` that it hands out, or `Step` is undefined below.
 */
const STEPS: ComponentType<StepProps>[] = [
  WelcomeStep,
  LanguageStep,
  SignInStep,
  PlaylistStep,
  FavoritesStep,
  DoneStep,
];

/** From "never seen it" to the first channel. Who signs in has been here: the app begins anew for them. */
export function FirstRun({ onEnd }: { onEnd: () => void }) {
  const { index, isReturn, next, back } = useSteps();
  // With six steps this holds for 1 to 4. Back on 0 or 5 ends the run instead of moving within it.
  const isBetween = index > 0 && index < STEPS.length - 1;
  useHardwareBack(() => {
    if (isBetween) back();
    else onEnd();
    // Both ways claim the key press.
    return true;
  });
  // The `key` on the view around it makes each step a new one: the entrance plays again, and an
  // error caught in one step doesn't stay for the next.
  const Step = STEPS[index]!;
  return (
    <SafeAreaProvider>
      <BesideNotch>
        <StepHeader count={STEPS.length} index={index} onBack={isBetween ? back : null} />
        <View key={index} style={styles.step}>
          <ErrorBoundary>
            <Step isReturn={isReturn} onContinue={next} onEnd={onEnd} />
          </ErrorBoundary>
        </View>
      </BesideNotch>
    </SafeAreaProvider>
  );
}

const styles = StyleSheet.create({
  step: {
    flex: 1,
    ...animation({ from: { opacity: 0, transform: 'translateY(16px)' } }, 280, {
      easing: 'cubic-bezier(0.2, 0.8, 0.2, 1)',
    }),
  },
});
