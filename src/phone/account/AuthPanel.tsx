/*
 * Draws one form whose fields, button and links change with the step that `useSignInSteps` is in.
 * The hook holds what is typed and decides which step comes next; the panel only passes on typing
 * and presses. The address comes first, and from every later step a link or the device's back
 * button returns to it.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { LEAST_LETTERS, type SignInStep, useSignInSteps } from '@/data/account/signInSteps';
import { useHardwareBack } from '@/native/back';
import { Button } from '@/phone/ui/Button';
import { FormError } from '@/phone/ui/ErrorText';
import { Field } from '@/phone/ui/Field';
import { space, text } from '@/phone/ui/theme';

/**
 * Typed by the step, so a new step won't compile until its button has a label.
 */
const ACTIONS: Record<SignInStep, string> = {
  email: 'auth.continue',
  password: 'auth.signIn',
  create: 'auth.createAccount',
  verify: 'auth.verifyAndCreate',
  reset: 'auth.setPasswordAndSignIn',
};

type AuthPanelProps = {
  /** Somebody has asked for it, and wants to type. */
  autoFocus?: boolean;
  /**
   * Offered in the first step only. Later its place is taken by the link to another address.
   */
  onSkip: () => void;
  skipLabel: string;
};

/** Signs in or registers, whoever it is. The first step can be left. */
export function AuthPanel({ autoFocus = false, onSkip, skipLabel }: AuthPanelProps) {
  const { t } = useTranslation();
  // `type` takes just the fields that change, such as `{ code }`.
  const { step, fields, type, isBusy, errorKey, goOn, forget, renewCode, backToEmail } = useSignInSteps();
  // These two steps show the field for the code and the link for a new one.
  const awaitsCode = step === 'verify' || step === 'reset';
  // Trimmed for showing only; the field keeps what was typed, or a space would vanish under the
  // writer's fingers.
  const email = fields.email.trim();
  // True means the press is used up here. In the first step false passes it on, so that the page
  // can be left.
  useHardwareBack(() => {
    if (step === 'email') return false;
    backToEmail();
    return true;
  });
  // Only the last field goes on from the keyboard: when creating an account that is the repeated
  // password, not the first. The cursor starts in the password unless a code is awaited, as the
  // code's field takes it then. The hint for password managers is `current-password` just when
  // signing in.
  const passwordField = (label: string, name: 'password' | 'again', isLast: boolean) => (
    <Field
      autoFocus={name === 'password' && !awaitsCode}
      secureTextEntry
      autoComplete={step === 'password' ? 'current-password' : 'new-password'}
      label={t(label)}
      value={fields[name]}
      onChangeText={(typed) => type({ [name]: typed })}
      onSubmitEditing={isLast ? goOn : undefined}
    />
  );
  // For a reset the code stands before the new password, so Enter in the code doesn't go on; when
  // verifying, the code is the only field, and it does. `LEAST_LETTERS` fills the number into the
  // error's text.
  return (
    <View style={styles.panel}>
      {step === 'email' ? (
        <Field
          autoFocus={autoFocus}
          keyboardType="email-address"
          autoComplete="email"
          placeholder="name@example.com"
          label={t('auth.email')}
          value={fields.email}
          onChangeText={(typed) => type({ email: typed })}
          onSubmitEditing={goOn}
        />
      ) : (
        !awaitsCode && (
          <Text numberOfLines={1} style={text.strong}>
            {email}
          </Text>
        )
      )}
      {step === 'create' && <Text style={text.small}>{t('auth.createSub')}</Text>}
      {awaitsCode && (
        <>
          <Text style={text.body}>{t('auth.codeSent', { email })}</Text>
          <Field
            autoFocus
            keyboardType="number-pad"
            autoComplete="one-time-code"
            maxLength={6}
            placeholder="123456"
            label={t('auth.code')}
            value={fields.code}
            onChangeText={(code) => type({ code })}
            onSubmitEditing={step === 'verify' ? goOn : undefined}
          />
        </>
      )}
      {step === 'password' && passwordField('auth.password', 'password', true)}
      {step === 'create' && passwordField('auth.password', 'password', false)}
      {step === 'create' && passwordField('auth.passwordAgain', 'again', true)}
      {step === 'reset' && passwordField('auth.newPassword', 'password', true)}
      <FormError messageKey={errorKey} values={{ count: LEAST_LETTERS }} />
      <Button busy={isBusy} label={t(ACTIONS[step])} onPress={goOn} />
      <View>
        {step === 'password' && <Button kind="link" label={t('auth.forgotPassword')} onPress={forget} />}
        {awaitsCode && <Button kind="link" label={t('auth.newCode')} onPress={renewCode} />}
        {step === 'email' ? (
          <Button kind="link" label={skipLabel} onPress={onSkip} />
        ) : (
          <Button kind="link" label={t('auth.useAnotherEmail')} onPress={backToEmail} />
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({ panel: { gap: space.md } });
