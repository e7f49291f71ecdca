import { useState } from 'react';
import { useHardwareBack } from '@/native/back';
import { FavoritesStep } from './FavoritesStep';
import { LanguageStep } from './LanguageStep';
import { PlaylistStep } from './PlaylistStep';
import { SignInStep } from './SignInStep';

const STEPS = [LanguageStep, SignInStep, PlaylistStep, FavoritesStep];

export type StepProps = {
  /** Counts from 1. */
  step: number;
  /** The user came back to it. */
  isReturn: boolean;
  onContinue: () => void;
  onEnd: () => void;
};

/** From an unpacked TV to its first channel. Back leads to the step before. */
export function FirstRun({ onEnd }: { onEnd: () => void }) {
  const [{ index, isReturn }, setPlace] = useState({ index: 0, isReturn: false });
  useHardwareBack(() => {
    if (index === 0) return false;
    setPlace({ index: index - 1, isReturn: true });
    return true;
  });
  const Step = STEPS[index]!;
  // A step may hear late that it is done, when the user has gone elsewhere.
  const next = () => setPlace((now) => (now.index === index ? { index: index + 1, isReturn: false } : now));
  return <Step key={index} step={index + 1} isReturn={isReturn} onContinue={next} onEnd={onEnd} />;
}
