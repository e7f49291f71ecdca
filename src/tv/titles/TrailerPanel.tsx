/*
 * Offers a trailer in two ways: a QR code for the short address of its key, with the same address
 * in print below, and a button that passes the watch address to openUrl. Both addresses are built
 * from the one key by separate helpers. Leaving through the panel or through the close button ends
 * in the same onClose of the caller.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { type Trailer, trailerShortUrl, trailerWatchUrl } from '@/data/titles/trailers';
import { openUrl } from '@/native/openUrl';
import { Panel } from '@/tv/ui/Panel';
import { QrCard } from '@/tv/ui/QrCard';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';

type TrailerPanelProps = { title: string; trailer: Trailer; onClose: () => void };

/** A trailer plays on the phone that scans its code, or on its own website. */
export function TrailerPanel({ title, trailer: { key, name }, onClose }: TrailerPanelProps) {
  const { t } = useTranslation();
  const url = trailerShortUrl(key);
  return (
    <Panel title={title} onClose={onClose}>
      {!!name && (
        <Text numberOfLines={1} style={styles.name}>
          {name}
        </Text>
      )}
      <View style={styles.code}>
        <View>
          <QrCard url={url} size={140} />
        </View>
        <Text style={styles.hint}>{t('tv.detail.trailerHint')}</Text>
        <Text numberOfLines={1} style={text.figures}>
          {url.replace('https://', '')}
        </Text>
      </View>
      <View style={styles.buttons}>
        <TvButton
          autoFocus
          label={t('tv.detail.watchOnYoutube')}
          onSelect={() => openUrl(trailerWatchUrl(key))}
        />
        <TvButton kind="ghost" label={t('tv.detail.close')} onSelect={onClose} />
      </View>
    </Panel>
  );
}

/**
 * The negative margin pulls the name up by 8, closer to what the panel puts above it.
 */
const styles = StyleSheet.create({
  name: { ...text.small, marginTop: -8, marginBottom: theme.spacing.md },
  code: { alignItems: 'center', gap: 10 },
  hint: text.small,
  buttons: { flexDirection: 'row', justifyContent: 'center', gap: 8, marginTop: theme.spacing.md },
});
