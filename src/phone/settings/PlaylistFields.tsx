/*
 * Draws the form for adding a playlist, with its values, checks and submission left to the
 * usePlaylistForm state that the caller passes in. The chosen type decides which fields show and
 * which one submits from the keyboard. An edit hands change just the field concerned, and the new
 * form comes back through state.
 */
import { useTranslation } from 'react-i18next';
import { type PlaylistForm, TYPE_NAMES, type usePlaylistForm } from '@/data/settings/playlistForm';
import { Button } from '@/phone/ui/Button';
import { FormError } from '@/phone/ui/ErrorText';
import { Field } from '@/phone/ui/Field';
import { Segmented } from '@/phone/ui/Segmented';

/**
 * Built once, when the module loads. Object.entries gives the keys as plain strings, hence the
 * cast, and the segments follow the key order of TYPE_NAMES.
 */
const TYPES = Object.entries(TYPE_NAMES).map(([value, label]) => ({
  value: value as PlaylistForm['type'],
  label,
}));

/** What the service needs to know of a list. */
export function PlaylistFields({ state }: { state: ReturnType<typeof usePlaylistForm> }) {
  const { t } = useTranslation();
  const { form, change, submit, isBusy, errorKey } = state;
  // For 'xtream' the address is a server's, and username and password follow it, so the password
  // field submits. For another type the address is the last field and submits itself; without this
  // switch, the keyboard would send an account form before its credentials were filled in.
  const isAccount = form.type === 'xtream';
  return (
    <>
      <Segmented
        label={t('settings.addPlaylist')}
        options={TYPES}
        value={form.type}
        onChoose={(type) => change({ type })}
      />
      <Field
        autoCapitalize="sentences"
        placeholder={t('tv.onboarding.playlistNamePlaceholder')}
        label={t('settings.plNameLabel')}
        value={form.name}
        onChangeText={(name) => change({ name })}
      />
      <Field
        keyboardType="url"
        placeholder="https://..."
        label={t(isAccount ? 'settings.serverUrl' : 'settings.m3uUrl')}
        value={form.url}
        onChangeText={(url) => change({ url })}
        onSubmitEditing={isAccount ? undefined : submit}
      />
      {isAccount && (
        <>
          <Field
            autoComplete="off"
            label={t('settings.username')}
            value={form.username}
            onChangeText={(username) => change({ username })}
          />
          <Field
            secureTextEntry
            autoComplete="off"
            label={t('settings.password')}
            value={form.password}
            onChangeText={(password) => change({ password })}
            onSubmitEditing={submit}
          />
        </>
      )}
      <FormError messageKey={errorKey} />
      <Button busy={isBusy} label={t('settings.addPlaylist')} onPress={submit} />
    </>
  );
}
