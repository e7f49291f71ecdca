/*
 * Draws the about pane from top to bottom: the brand with a few facts, the update section, buttons
 * to the legal texts, and tools for support. The legal buttons open one page, 'legal', and tell it
 * by `kind` which text to show. The support tools read their values from hooks and stores of their
 * own, so `AboutPane` passes them nothing. There the switch for measuring is always drawn, while
 * the server version, the storage state and the last actions appear only once there is something
 * to show.
 */
import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { type ActionDiagEntry, useActionDiag } from '@/app/diagnostics';
import { type CatalogPersistError, getLastPersistError } from '@/data/catalog/catalogStorage';
import { setPerfEnabled, usePerfStore } from '@/data/perfStore';
import { usePublicUrl } from '@/data/publicUrl';
import { SUPPORT_ADDRESS, useServerVersion } from '@/data/settings/about';
import { BrandWordmark } from '@/drawings/BrandWordmark';
import { APP_VERSION_CODE, APP_VERSION_NAME } from '@/native/appVersion';
import { shownWhole } from '@/native/focus/scrollIntoSight';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import { openPage } from '@/tv/shell/shell';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme } from '@/tv/ui/theme';
import { PaneSection, paneStyles } from './Pane';
import { UpdateSection } from './UpdateSection';

/** What this is, whom to ask, and what support wants to know. */
export function AboutPane() {
  const { t } = useTranslation();
  const { display } = usePublicUrl();
  // Pairs of a translation key and the value beside it. The key also serves as the React key of
  // its row, so no two facts may share one.
  const facts = [
    ['settings.appVersionLabel', `${APP_VERSION_NAME} (${APP_VERSION_CODE})`],
    ['settings.contactTitle', SUPPORT_ADDRESS],
    ['settings.website', display],
  ];
  return (
    <>
      <PaneSection title={t('settings.about')}>
        <BrandWordmark height={22} color={theme.colors.textPrimary} />
        <Text style={paneStyles.info}>{t('settings.madeFor')}</Text>
        {facts.map(([label, value]) => (
          <View key={label} style={styles.fact}>
            <Text style={styles.label}>{t(label!)}</Text>
            <Text numberOfLines={1} style={text.body}>
              {value}
            </Text>
          </View>
        ))}
      </PaneSection>
      <UpdateSection />
      <PaneSection title={t('settings.legalTitle')}>
        <TVFocusGuideView autoFocus style={paneStyles.buttons}>
          <TvButton
            kind="ghost"
            label={t('settings.legalPrivacy')}
            onSelect={() => openPage('legal', { kind: 'privacy' })}
          />
          <TvButton
            kind="ghost"
            label={t('settings.legalTerms')}
            onSelect={() => openPage('legal', { kind: 'terms' })}
          />
        </TVFocusGuideView>
      </PaneSection>
      {/* With what can't have the focus, like the last actions. */}
      <View {...shownWhole}>
        <SupportTools />
      </View>
    </>
  );
}

/**
 * A component of its own, so a new diagnostic entry or a flip of the measuring switch renders this
 * section again and not the whole pane.
 */
function SupportTools() {
  const { t } = useTranslation();
  const version = useServerVersion();
  // The store is the only place that holds this switch: the button writes the opposite value
  // there, and its label and selected look follow from the store's answer.
  const isMeasuring = usePerfStore(({ enabled }) => enabled);
  // With no entries the heading is left out too, so it never stands over an empty list.
  const entries = useActionDiag((state) => state.entries);
  const storage = useStorageState();
  return (
    <PaneSection title={t('settings.diagTitle')}>
      <Text style={paneStyles.info}>{t('settings.perfHudHint')}</Text>
      {version && <Text style={text.caption}>{t('settings.serverVersion', { version })}</Text>}
      <TvButton
        kind="ghost"
        size="compact"
        selected={isMeasuring}
        label={`${t('settings.perfHud')} · ${t(isMeasuring ? 'settings.on' : 'settings.off')}`}
        onSelect={() => setPerfEnabled(!isMeasuring)}
      />
      {storage && (
        <>
          <Text style={text.strong}>{t('settings.diagPersist')}</Text>
          <Text style={[styles.line, storage.error && styles.alert]}>
            {storage.error ? `${storage.error.message} (${storage.error.at})` : t('settings.diagOk')}
          </Text>
        </>
      )}
      {entries.length > 0 && (
        <>
          <Text style={text.strong}>{t('settings.diagActions')}</Text>
          <Text style={styles.line}>{entries.map(lineOf).join('\n')}</Text>
        </>
      )}
    </PaneSection>
  );
}

/**
 * Makes one line per entry. A label `play` with phase `start` and detail `live` ends in "play ·
 * start (live)"; without a detail the brackets go as well.
 */
const lineOf = ({ at, label, phase, detail }: ActionDiagEntry) =>
  `${at} ${label} · ${phase}${detail ? ` (${detail})` : ''}`;

/** Null until it is known. */
function useStorageState() {
  // The object around the error keeps two cases apart: null means the answer isn't there yet and
  // nothing is drawn, while `{ error: null }` means there is no error to show and draws the OK
  // text. With a bare error both would be null.
  const [state, setState] = useState<{ error: CatalogPersistError | null } | null>(null);
  useEffect(() => {
    // Asked once, on mount; an error stored later shows when the pane is opened again. A failed
    // read ends in the same state as no error, so the section still appears.
    getLastPersistError().then(
      (error) => setState({ error }),
      () => setState({ error: null }),
    );
  }, []);
  return state;
}

/**
 * `alert` has to follow `line` in the style array, since both set the colour and the later one
 * wins.
 */
const styles = StyleSheet.create({
  fact: { flexDirection: 'row', alignItems: 'center' },
  label: { ...text.kicker, width: 160 },
  line: { ...text.figures, color: theme.colors.textSecondary, fontWeight: '500' },
  alert: { color: theme.colors.danger },
});
