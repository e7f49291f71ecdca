/*
 * Shows whether a title counts as watched and lets the viewer change it, for a film here and for a
 * series through SeriesWatchState. The page finds out the look, which picks the heading, the texts
 * and the mark, and hands it down. It also owns the error line: the parts below start their writes
 * and pass the promises to attempt, which reports a failure in one shared place.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import type { WatchedItem } from '@/api/contracts/integrations';
import { LINK_TEXTS, type TraktLook, useTraktLook } from '@/data/links/traktLook';
import type { WatchSubject } from '@/data/titles/watchSubject';
import { useWatched } from '@/data/watched';
import { TRAKT_PURPLE, TraktLogo } from '@/drawings/traktMarks';
import { closeOverlay, openPage } from '@/tv/shell/shell';
import { CheckIcon } from '@/tv/ui/icons';
import { TvButton } from '@/tv/ui/TvButton';
import { text, theme, tvMetrics } from '@/tv/ui/theme';
import { SeriesWatchState } from './SeriesWatchState';
import { WatchedMark } from './WatchedMark';

/** Marks a film, or the episodes of a series, as watched or not. */
export function WatchStatePage({ subject }: { subject: WatchSubject }) {
  const { t } = useTranslation();
  // A film carries the id itself, a series has it in its copy. With null, the hint says that the
  // title is unmatched and the connect button is left out.
  const tmdbId = subject.kind === 'movie' ? subject.tmdbId : subject.copy.tmdbId;
  const look = useTraktLook(tmdbId);
  // Kept on the page and not in the film's part, so that the film and the series report to the
  // same line.
  const [hasFailed, setFailed] = useState(false);
  // Takes a write that is already running, so it can neither delay nor repeat it. The old error
  // goes as soon as a new write is handed over.
  const attempt = (write: Promise<void>) => {
    setFailed(false);
    // The catch is what turns a rejection into the error line; without it the rejection would go
    // unhandled.
    void write.catch(() => setFailed(true));
  };
  // Only 'plain' gets the check and the local heading; 'pending' is drawn with the Trakt logo like
  // 'trakt' is.
  return (
    <View style={styles.page}>
      <View style={styles.header}>
        {look === 'plain' ? (
          <CheckIcon size={30} color={theme.colors.textPrimary} />
        ) : (
          <TraktLogo size={30} />
        )}
        <View style={styles.names}>
          <Text style={styles.eyebrow}>{look === 'plain' ? t('tv.watchManager.localTitle') : 'Trakt'}</Text>
          <Text numberOfLines={1} style={text.page}>
            {subject.title}
          </Text>
        </View>
        <TvButton kind="ghost" size="compact" label={t('tv.detail.close')} onSelect={closeOverlay} />
      </View>
      <View style={styles.link}>
        <View style={styles.linkTexts}>
          <Text style={text.strong}>{t(LINK_TEXTS[look].title)}</Text>
          <Text numberOfLines={2} style={text.small}>
            {t(tmdbId === null ? 'tv.watchManager.unmatchedHint' : LINK_TEXTS[look].hint)}
          </Text>
          {hasFailed && <Text style={styles.error}>{t('common.error')}</Text>}
        </View>
        {look === 'plain' && tmdbId !== null && (
          <TvButton
            kind="ghost"
            size="compact"
            label={t('tv.watchManager.connect')}
            onSelect={() => openPage('settings', { section: 'trakt' })}
          />
        )}
      </View>
      {subject.kind === 'movie' ? (
        <FilmWatchState subject={subject} look={look} attempt={attempt} />
      ) : (
        <SeriesWatchState {...subject} look={look} attempt={attempt} />
      )}
    </View>
  );
}

type FilmWatchStateProps = {
  /**
   * Narrowed to the film's variant, since only that one is sure to have a canonicalRef of its own
   * here.
   */
  subject: Extract<WatchSubject, { kind: 'movie' }>;
  look: TraktLook;
  attempt: (write: Promise<void>) => void;
};

function FilmWatchState({ subject: { title, canonicalRef }, look, attempt }: FilmWatchStateProps) {
  const { t } = useTranslation();
  // The hook works on lists, so the film asks with a list of one and then looks itself up in the
  // returned sets by the same reference.
  const { watchedRefs, busyRefs, loading, toggle } = useWatched([canonicalRef]);
  const isWatched = watchedRefs.has(canonicalRef);
  const item: WatchedItem = { kind: 'movie', canonicalRef };
  // The text names the present state while the button names the opposite step: a watched film
  // reads as watched and offers to be marked unwatched.
  const state = isWatched ? 'tv.detail.watched' : 'tv.watchManager.notWatched';
  // While the state loads, a spinner stands in for its text and the button is busy. Later the
  // button is busy only while this film's own reference is among the busy ones.
  return (
    <View style={styles.film}>
      <View style={styles.card}>
        {isWatched && <WatchedMark look={look} size={54} />}
        <Text numberOfLines={2} style={styles.filmTitle}>
          {title}
        </Text>
        {loading ? (
          <ActivityIndicator color={theme.colors.accent} />
        ) : (
          <Text style={text.small}>{t(state)}</Text>
        )}
        <View>
          <TvButton
            autoFocus
            selected={isWatched}
            busy={loading || busyRefs.has(canonicalRef)}
            icon={(color) => <CheckIcon size={18} color={color} />}
            label={t(isWatched ? 'tv.detail.markUnwatched' : 'tv.detail.markWatched')}
            onSelect={() => attempt(toggle(item))}
          />
        </View>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, paddingVertical: tvMetrics.overscanY, paddingHorizontal: tvMetrics.overscanX },
  header: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  names: { flex: 1 },
  eyebrow: { ...text.kicker, color: TRAKT_PURPLE },
  link: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: theme.spacing.md,
    marginVertical: theme.spacing.md,
    paddingVertical: 10,
    paddingHorizontal: 14,
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.surface,
  },
  linkTexts: { flex: 1, gap: 2 },
  error: { ...text.small, color: theme.colors.danger },
  film: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  card: { width: 440, alignItems: 'center', gap: 12, padding: 24 },
  filmTitle: { ...text.page, textAlign: 'center' },
});
