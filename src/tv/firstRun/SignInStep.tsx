import { useTranslation } from 'react-i18next';
import { SignInPanel } from '@/tv/shell/SignInPanel';
import { TvButton } from '@/tv/ui/TvButton';
import type { StepProps } from './FirstRun';
import { StepFrame } from './StepFrame';

/** Whoever signs in is done: the account brings its lists, and the first run ends. */
export function SignInStep({ step, onContinue, onEnd }: StepProps) {
  const { t } = useTranslation();
  return (
    <StepFrame
      step={step}
      title={t('tv.onboarding.signInTitle')}
      onEnd={onEnd}
      actions={<TvButton kind="ghost" label={t('tv.onboarding.skipForNow')} onSelect={onContinue} />}
    >
      <SignInPanel autoFocus />
    </StepFrame>
  );
}
