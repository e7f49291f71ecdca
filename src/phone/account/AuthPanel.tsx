import { type ReactNode, useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Text } from 'react-native';
import { api } from '@/api/api';
import type { AuthSession } from '@/api/contracts/auth';
import { applySession } from '@/app/session';
import { useAttempt } from '@/app/useAttempt';
import { keepAwaitedCode, readAwaitedCode } from '@/data/account/awaitedCode';
import { isEmail, tidyEmail } from '@/data/account/signIn';
import { useHardwareBack } from '@/native/back';
import { Button } from '@/phone/ui/Button';
import { Field } from '@/phone/ui/Field';
import { text } from '@/phone/ui/theme';

const LEAST_LETTERS = 8;

type Step = 'email' | 'password' | 'create' | 'verify' | 'reset';

/** From an address to a session: it signs in, registers, or sets a new password. */
export function AuthPanel() {
  const { t } = useTranslation();
  const [step, setStep] = useState<Step>('email');
  const [email, setEmail] = useState('');
  const [password, setPassword] = useState('');
  const [again, setAgain] = useState('');
  const [code, setCode] = useState('');
  const { isBusy, errorKey, attempt, refuse } = useAttempt();
  const address = tidyEmail(email);

  useEffect(() => {
    void readAwaitedCode().then((awaited) => {
      if (!awaited) return;
      setEmail(awaited.email);
      setStep(awaited.step);
    });
  }, []);

  const goTo = (next: Step) => {
    void keepAwaitedCode(next === 'verify' || next === 'reset' ? { step: next, email: address } : null);
    setStep(next);
    setCode('');
    refuse(null);
  };
  const backToEmail = () => {
    setPassword('');
    setAgain('');
    goTo('email');
  };
  useHardwareBack(() => {
    if (step === 'email') return false;
    backToEmail();
    return true;
  });
  const begin = () => {
    if (!isEmail(email)) return refuse('auth.emailInvalid');
    void attempt(async () => goTo((await api.auth.emailExists(address)).exists ? 'password' : 'create'));
  };
  const signIn = () => attempt(async () => applySession(await api.auth.login(address, password)));
  const forget = () =>
    attempt(async () => {
      await api.auth.passwordForgot(address);
      setPassword('');
      goTo('reset');
    });
  const create = () => {
    if (password.length < LEAST_LETTERS) return refuse('auth.passwordTooShort');
    if (password !== again) return refuse('auth.passwordMismatch');
    void attempt(async () => {
      await api.auth.registerStart(address, password);
      goTo('verify');
    });
  };
  const enter = async (session: AuthSession) => {
    void keepAwaitedCode(null);
    await applySession(session);
  };
  const verify = () => attempt(async () => enter(await api.auth.registerVerify(address, code.trim())));
  const reset = () => {
    if (password.length < LEAST_LETTERS) return refuse('auth.passwordTooShort');
    void attempt(async () => enter(await api.auth.passwordReset(address, code.trim(), password)));
  };

  const passwordField = (label: string, isNew: boolean) => (
    <Field
      autoFocus={step !== 'reset'}
      secureTextEntry
      autoComplete={isNew ? 'new-password' : 'current-password'}
      label={t(label)}
      value={password}
      onChangeText={setPassword}
      onSubmitEditing={step === 'password' ? signIn : step === 'reset' ? reset : undefined}
    />
  );
  const codeField = (
    <>
      <Text style={text.body}>{t('auth.codeSent', { email: email.trim() })}</Text>
      <Field
        autoFocus
        keyboardType="number-pad"
        autoComplete="one-time-code"
        maxLength={6}
        placeholder="123456"
        label={t('auth.code')}
        value={code}
        onChangeText={setCode}
        onSubmitEditing={step === 'verify' ? verify : undefined}
      />
    </>
  );
  const error = errorKey && <Text style={text.error}>{t(errorKey, { count: LEAST_LETTERS })}</Text>;
  const steps: Record<Step, () => ReactNode> = {
    email: () => (
      <>
        <Field
          keyboardType="email-address"
          autoComplete="email"
          placeholder="name@example.com"
          label={t('auth.email')}
          value={email}
          onChangeText={setEmail}
          onSubmitEditing={begin}
        />
        {error}
        <Button busy={isBusy} label={t('auth.continue')} onPress={begin} />
      </>
    ),
    password: () => (
      <>
        <Text style={text.strong}>{email.trim()}</Text>
        {passwordField('auth.password', false)}
        {error}
        <Button busy={isBusy} label={t('auth.signIn')} onPress={signIn} />
        <Button kind="link" label={t('auth.forgotPassword')} onPress={forget} />
      </>
    ),
    create: () => (
      <>
        <Text style={text.strong}>{email.trim()}</Text>
        <Text style={text.small}>{t('auth.createSub')}</Text>
        {passwordField('auth.password', true)}
        <Field
          secureTextEntry
          autoComplete="new-password"
          label={t('auth.passwordAgain')}
          value={again}
          onChangeText={setAgain}
          onSubmitEditing={create}
        />
        {error}
        <Button busy={isBusy} label={t('auth.createAccount')} onPress={create} />
      </>
    ),
    verify: () => (
      <>
        {codeField}
        {error}
        <Button busy={isBusy} label={t('auth.verifyAndCreate')} onPress={verify} />
        {/* After a reload the password is gone, and has to be chosen anew. */}
        <Button kind="link" label={t('auth.newCode')} onPress={password ? create : () => goTo('create')} />
      </>
    ),
    reset: () => (
      <>
        {codeField}
        {passwordField('auth.newPassword', true)}
        {error}
        <Button busy={isBusy} label={t('auth.setPasswordAndSignIn')} onPress={reset} />
        <Button kind="link" label={t('auth.newCode')} onPress={forget} />
      </>
    ),
  };
  return (
    <>
      {steps[step]()}
      {step !== 'email' && <Button kind="link" label={t('auth.useAnotherEmail')} onPress={backToEmail} />}
    </>
  );
}
