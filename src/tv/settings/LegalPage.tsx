/*
 * Shows the summary of one legal text beside a QR code that leads to its page. `kind` is all that
 * `LegalPage` is given; `useLegalText` turns it into the translation keys and the address. The
 * only control is the close button, which takes the focus at once and closes the overlay.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { brandInfo } from '@/brand';
import { type LegalKind, useLegalText } from '@/data/settings/about';
import { closeOverlay } from '@/tv/shell/shell';
import { QrCard } from '@/tv/ui/QrCard';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme, tvMetrics } from '@/tv/ui/theme';

/** The short form of a legal text; the whole one is read on a phone. */
export function LegalPage({ kind }: { kind: LegalKind }) {
  const { t } = useTranslation();
  // `url` goes into the QR code and `display` into the sentence that names the address, so a
  // viewer can scan it or type it.
  const { titleKey, summaryKey, readAtKey, url, display } = useLegalText(kind);
  return (
    <View style={styles.page}>
      <Text style={text.detailTitle}>{t(titleKey)}</Text>
      <View style={styles.columns}>
        <View style={styles.words}>
          <Text style={text.paragraph}>{t(summaryKey, { appName: brandInfo.displayName })}</Text>
          <Text style={text.body}>{t(readAtKey, { url: display })}</Text>
          <TvButton autoFocus label={t('common.close')} onSelect={closeOverlay} />
        </View>
        <View style={styles.code}>
          <QrCard url={url} size={132} />
          <Text style={text.caption}>{t('settings.accountQrHint')}</Text>
        </View>
      </View>
    </View>
  );
}

/**
 * The text column may shrink but never grows past 560, which keeps the lines short and the code
 * near them on a wide screen.
 */
const { spacing } = theme;

const styles = StyleSheet.create({
  page: { flex: 1, paddingVertical: tvMetrics.overscanY, paddingHorizontal: tvMetrics.overscanX },
  columns: { flexDirection: 'row', gap: spacing.xl, marginTop: spacing.xl },
  words: { maxWidth: 560, flex: 1, gap: spacing.lg },
  code: { gap: spacing.sm },
});
