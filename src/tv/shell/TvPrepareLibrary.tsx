/*
 * Shows how the first fetch of the catalog goes on, and swaps this for an error text with two
 * buttons as long as the catalog store holds an error. Both views read the same store, so the
 * switch between them needs no state here. After a failure the way to the settings stands beside
 * the retry at once; during the fetch it comes only after a wait. When the error goes and the
 * progress returns, that wait starts from zero, because the progress part is mounted anew.
 */
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { goOnWithoutCatalog, retryCatalogPrepare } from '@/data/catalog/catalogFlows';
import { type CatalogPrepareProgress, useCatalogStore } from '@/data/catalog/catalogStore';
import { BrandWordmark } from '@/drawings/BrandWordmark';
import { balancedLines } from '@/native/motion';
import { FocusHolder } from '@/tv/ui/StateMessage';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme, tvType } from '@/tv/ui/theme';
import { openPage } from './shell';

/** While the library is fetched for the first time, or after that has failed. */
export function TvPrepareLibrary() {
  const { t } = useTranslation();
  // Selecting a boolean keeps progress reports from redrawing the whole screen through this hook;
  // they are read further down, in Progress.
  const hasFailed = useCatalogStore(({ error }) => error !== null);
  return (
    <View style={styles.screen}>
      <BrandWordmark height={26} color={theme.colors.textPrimary} />
      <Text style={styles.title}>{t('tv.boot.prepareTitle')}</Text>
      {hasFailed ? (
        <>
          <Text style={[styles.text, styles.error]}>{t('tv.boot.error')}</Text>
          <View style={styles.buttons}>
            <TvButton autoFocus label={t('tv.boot.retry')} onSelect={retryCatalogPrepare} />
            <SettingsButton />
          </View>
        </>
      ) : (
        <Progress />
      )}
    </View>
  );
}

/** One list that can't be had is no reason to keep the user from the others. */
function SettingsButton({ autoFocus }: { autoFocus?: boolean }) {
  const { t } = useTranslation();
  // The settings go on the overlay stack in the shell store, not into this screen, so the entry
  // stays there even if this screen is taken away.
  const openPlaylists = () => {
    goOnWithoutCatalog();
    openPage('settings', { section: 'playlists' });
  };
  // After a failure autoFocus is left out, because the retry button beside it has it already.
  return (
    <TvButton autoFocus={autoFocus} kind="ghost" label={t('tv.home.emptyCta')} onSelect={openPlaylists} />
  );
}

/**
 * How long the progress stands alone before the way to the settings is offered, counted from its
 * mounting and not from the last report.
 */
const PATIENCE_MS = 10_000;

function Progress() {
  const { t } = useTranslation();
  const progress = useCatalogStore((state) => state.prepareProgress);
  // No report yet counts as 0. Rounding and clamping keep the bar within its track and the text a
  // whole number: 41.6 becomes 42, 103 becomes 100, and -2 becomes 0.
  const pct = Math.min(100, Math.max(0, Math.round(progress?.pct ?? 0)));
  const [isLong, setLong] = useState(false);
  useEffect(() => {
    // The third argument is passed on to the callback, so this calls setLong(true) once.
    const timer = setTimeout(setLong, PATIENCE_MS, true);
    // An error can take Progress away before the time is up; without this the timer would go on
    // for a component that is gone.
    return () => clearTimeout(timer);
  }, []);
  // The button replaces FocusHolder in one render, so it has to ask for the focus itself when it
  // comes.
  return (
    <>
      <Text style={styles.text}>{t(STEPS[progress?.step ?? 'download'])}</Text>
      <View style={styles.track}>
        <View style={[styles.fill, { width: `${pct}%` }]} />
      </View>
      <Text style={styles.percent}>{t('tv.boot.percent', { pct })}</Text>
      <Text style={[styles.text, styles.hint]}>{t('tv.boot.prepareHint')}</Text>
      <View style={styles.wayOut}>{isLong ? <SettingsButton autoFocus /> : <FocusHolder />}</View>
    </>
  );
}

/**
 * Text keys by step. The Record type makes the compiler demand a key for a step that is added to
 * the union. Before the first report the text is that of the download.
 */
const STEPS: Record<CatalogPrepareProgress['step'], string> = {
  download: 'tv.boot.stepDownload',
  parse: 'tv.boot.stepParse',
  index: 'tv.boot.stepIndex',
};

const { colors, fonts, spacing } = theme;

/**
 * The width of the fill is a share of the track's 420, so 50 % is 210 wide.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: colors.bg },
  title: { ...text.detailTitle, marginTop: spacing.xl, marginBottom: spacing.sm, fontWeight: '700' },
  text: text.paragraph,
  error: { maxWidth: 480, marginBottom: spacing.lg, textAlign: 'center', ...balancedLines },
  buttons: { flexDirection: 'row', gap: 8 },
  track: {
    width: 420,
    height: 3,
    marginTop: spacing.lg,
    borderRadius: theme.radius.pill,
    backgroundColor: colors.outline,
    overflow: 'hidden',
  },
  fill: { height: 3, borderRadius: theme.radius.pill, backgroundColor: colors.accent },
  percent: {
    marginTop: spacing.sm,
    color: colors.accent,
    fontFamily: fonts.mono,
    fontSize: tvType.small,
    fontVariant: ['tabular-nums'],
  },
  hint: { marginTop: spacing.lg, fontSize: tvType.small },
  /** Kept free, so that nothing moves when it comes. */
  wayOut: { height: 40, marginTop: spacing.lg },
});
