import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Text } from 'react-native';
import { api } from '@/api/api';
import { ApiRequestError } from '@/api/http';
import { messageKeyOf } from '@/app/messageKeyOf';
import { useAttempt } from '@/app/useAttempt';
import { Button } from '@/phone/ui/Button';
import { Field } from '@/phone/ui/Field';
import { Section } from '@/phone/ui/Section';
import { text } from '@/phone/ui/theme';

const FEWEST_SIGNS = 4;
const MOST_SIGNS = 12;

/** Signs a television in to this account by the code on its screen; the TV's own link brings it along. */
export function LinkTvSection({ codeOfLink }: { codeOfLink: string }) {
  const { t } = useTranslation();
  const [code, setCode] = useState(() => tidyCode(codeOfLink));
  const [isDone, setDone] = useState(false);
  const { isBusy, errorKey, attempt } = useAttempt(problemOf);
  const link = () => {
    if (code.length < FEWEST_SIGNS) return;
    setDone(false);
    void attempt(async () => {
      await api.auth.linkClaim(code);
      setCode('');
      setDone(true);
    });
  };
  return (
    <Section title={t('settings.linkTv')} footer={isDone ? t('settings.linkTvDone') : null}>
      <Text style={text.small}>{t('settings.linkTvSub')}</Text>
      <Field
        label={t('settings.linkTvCode')}
        placeholder="ABC123"
        autoCapitalize="characters"
        value={code}
        onChangeText={(typed) => setCode(tidyCode(typed))}
        onSubmitEditing={link}
      />
      {errorKey && <Text style={text.error}>{t(errorKey)}</Text>}
      <Button busy={isBusy} label={t('settings.linkTvSubmit')} onPress={link} />
    </Section>
  );
}

/** The TV spaces its code out, and keyboards begin in small letters. */
const tidyCode = (typed: string) =>
  typed
    .toUpperCase()
    .replace(/[^A-Z0-9]/g, '')
    .slice(0, MOST_SIGNS);

const problemOf = (error: unknown) =>
  error instanceof ApiRequestError && error.code === 'link_code_invalid'
    ? 'settings.linkTvInvalid'
    : messageKeyOf(error);
