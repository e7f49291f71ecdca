/*
 * Changes the password, or sets a first one for an account that has none. `usePasswordChange`
 * holds the fields, opens and closes the form and saves; here it is only drawn, as a row when
 * closed and a form when open.
 */
import { useTranslation } from 'react-i18next';
import { usePasswordChange } from '@/data/account/passwordChange';
import { LEAST_LETTERS } from '@/data/account/signInSteps';
import { Button } from '@/phone/ui/Button';
import { FormError } from '@/phone/ui/ErrorText';
import { Field } from '@/phone/ui/Field';
import { Row } from '@/phone/ui/Row';
import { Block, Section } from '@/phone/ui/Section';

export function PasswordSection() {
  const { t } = useTranslation();
  const password = usePasswordChange();
  const { hasPassword, isOpen, fields, type, isChanged, isBusy, errorKey } = password;
  // Names both the row and the form's button, so they agree.
  const label = t(hasPassword ? 'settings.changePassword' : 'settings.setPassword');
  // The cursor starts in the first field shown: the current password if there is one, else the new
  // one. Only the repeated password saves from the keyboard, as it comes last.
  const field = (name: keyof typeof fields, labelKey: string) => (
    <Field
      secureTextEntry
      autoFocus={name === (hasPassword ? 'current' : 'next')}
      autoComplete={name === 'current' ? 'current-password' : 'new-password'}
      label={t(labelKey)}
      value={fields[name]}
      onChangeText={(typed) => type({ [name]: typed })}
      onSubmitEditing={name === 'repeated' ? password.save : undefined}
    />
  );
  // The note tells of success even when the form has closed, since it belongs to the section.
  return (
    <Section
      title={t('settings.password')}
      note={t(isChanged ? 'settings.passwordChanged' : 'settings.passwordSub')}
    >
      {isOpen ? (
        <Block>
          {hasPassword && field('current', 'settings.currentPassword')}
          {field('next', 'settings.newPassword')}
          {field('repeated', 'settings.confirmPassword')}
          <FormError messageKey={errorKey} values={{ n: LEAST_LETTERS }} />
          <Button busy={isBusy} label={label} onPress={password.save} />
          <Button kind="link" label={t('common.cancel')} onPress={password.close} />
        </Block>
      ) : (
        <Row leadsOn title={label} onPress={password.open} />
      )}
    </Section>
  );
}
