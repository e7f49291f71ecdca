/*
 * Draws the inputs for one playlist and keeps no state of its own. The values come from the form
 * that is passed in, and an edit goes back through change as an object with just the field
 * concerned. The type chosen in the first row decides what follows: an address alone, or an
 * address with a username and a password.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { type PlaylistForm, TYPE_NAMES, type usePlaylistForm } from '@/data/settings/playlistForm';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { TvButton } from '@/tv/ui/TvButton';
import { TvTextField } from '@/tv/ui/TvTextField';
import { text, theme } from '@/tv/ui/theme';

type PlaylistFieldsProps = {
  /**
   * Taken from the hook's return type, so a change there shows up here when compiling. A caller
   * can pass the whole result of usePlaylistForm, as extra members do no harm.
   */
  state: Pick<ReturnType<typeof usePlaylistForm>, 'form' | 'change' | 'errorKey'>;
  /**
   * When left out it is undefined, and the name field isn't drawn.
   */
  withName?: boolean;
};

/** What the service needs to know of a list. */
export function PlaylistFields({ state: { form, change, errorKey }, withName }: PlaylistFieldsProps) {
  const { t } = useTranslation();
  // Types other than xtream get the m3uUrl label and no credentials. Both kinds write their
  // address to the same url field.
  const isAccount = form.type === 'xtream';
  return (
    <View>
      <TVFocusGuideView autoFocus style={styles.types}>
        {(Object.keys(TYPE_NAMES) as PlaylistForm['type'][]).map((type) => (
          <TvButton
            key={type}
            autoFocus={type === form.type}
            kind="ghost"
            size="compact"
            selected={type === form.type}
            label={TYPE_NAMES[type]}
            onSelect={() => change({ type })}
          />
        ))}
      </TVFocusGuideView>
      {withName && (
        <TvTextField
          label={t('settings.plNameLabel')}
          value={form.name}
          onChangeText={(name) => change({ name })}
          placeholder={t('tv.onboarding.playlistNamePlaceholder')}
          autoCapitalize="sentences"
        />
      )}
      <TvTextField
        label={t(isAccount ? 'settings.serverUrl' : 'settings.m3uUrl')}
        value={form.url}
        onChangeText={(url) => change({ url })}
        placeholder="https://..."
        keyboardType="url"
      />
      {isAccount && (
        <>
          <TvTextField
            label={t('settings.username')}
            value={form.username}
            onChangeText={(username) => change({ username })}
          />
          <TvTextField
            secure
            label={t('settings.password')}
            value={form.password}
            onChangeText={(password) => change({ password })}
          />
        </>
      )}
      <Text style={styles.error}>{errorKey && t(errorKey)}</Text>
    </View>
  );
}

/**
 * The error text has a least height, so room for a line is kept while there is no error.
 */
const styles = StyleSheet.create({
  types: { flexDirection: 'row', gap: 8, marginBottom: theme.spacing.md },
  error: { ...text.small, minHeight: 18, color: theme.colors.danger },
});
