/*
 * Puts the account panel into a step frame without actions, since the panel itself is given the
 * way to skip, which leads to the next step.
 */
import { useTranslation } from 'react-i18next';
import { AuthPanel } from '@/phone/account/AuthPanel';
import type { StepProps } from './FirstRun';
import { StepFrame } from './StepFrame';

export function SignInStep({ onContinue }: StepProps) {
  const { t } = useTranslation();
  return (
    <StepFrame title={t('onboarding.signinTitle')} sub={t('onboarding.signinSub')}>
      <AuthPanel skipLabel={t('onboarding.skipForNow')} onSkip={onContinue} />
    </StepFrame>
  );
}
