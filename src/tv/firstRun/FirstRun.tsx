import { useSteps } from '@/data/firstRun/useSteps';
import { useHardwareBack } from '@/native/back';
import { FavoritesStep } from './FavoritesStep';
import { LanguageStep } from './LanguageStep';
import { PlaylistStep } from './PlaylistStep';
import { SignInStep } from './SignInStep';

const STEPS = [LanguageStep, SignInStep, PlaylistStep, FavoritesStep];

export type StepProps = {
  /** Where the user is, counted from 1. */
  step: { current: number; total: number };
  /** The user has been here before. */
  isReturn: boolean;
  onContinue: () => void;
  onEnd: () => void;
};

/** From an unpacked TV to its first channel. Back leads to the step before. */
export function FirstRun({ onEnd }: { onEnd: () => void }) {
  const { index, isReturn, next, back } = useSteps();
  useHardwareBack(back);
  const Step = STEPS[index]!;
  const step = { current: index + 1, total: STEPS.length };
  return <Step key={index} step={step} isReturn={isReturn} onContinue={next} onEnd={onEnd} />;
}
