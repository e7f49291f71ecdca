import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { brandInfo } from '@/brand';
import { usePublicUrl } from '@/data/publicUrl';
import { closeOverlay } from '@/tv/shell/shell';
import { QrCard } from '@/tv/ui/QrCard';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme, tvMetrics } from '@/tv/ui/theme';

const TEXTS = {
  privacy: {
    title: 'settings.legalPrivacy',
    summary: 'settings.privacySummary',
    readAt: 'settings.privacyReadAt',
  },
  terms: { title: 'settings.legalTerms', summary: 'settings.termsSummary', readAt: 'settings.termsReadAt' },
};

/** The short form of a legal text; the whole one is read on a phone. */
export function LegalPage({ kind }: { kind: keyof typeof TEXTS }) {
  const { t } = useTranslation();
  const { full, display } = usePublicUrl();
  const { title, summary, readAt } = TEXTS[kind];
  return (
    <View style={styles.page}>
      <Text style={text.detailTitle}>{t(title)}</Text>
      <View style={styles.columns}>
        <View style={styles.words}>
          <Text style={text.paragraph}>{t(summary, { appName: brandInfo.displayName })}</Text>
          <Text style={text.body}>{t(readAt, { url: `${display}/${kind}` })}</Text>
          <TvButton autoFocus label={t('common.close')} onSelect={closeOverlay} />
        </View>
        <View style={styles.code}>
          <QrCard url={`${full}/${kind}`} size={132} />
          <Text style={text.caption}>{t('settings.accountQrHint')}</Text>
        </View>
      </View>
    </View>
  );
}

const { spacing } = theme;

const styles = StyleSheet.create({
  page: { flex: 1, paddingVertical: tvMetrics.overscanY, paddingHorizontal: tvMetrics.overscanX },
  columns: { flexDirection: 'row', gap: spacing.xl, marginTop: spacing.xl },
  words: { maxWidth: 560, flex: 1, gap: spacing.lg },
  code: { gap: spacing.sm },
});
