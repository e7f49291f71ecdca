/*
 * Draws the page on which a film or a series is marked as watched. The page finds out whose marks
 * they are, shows that in a card, and holds the one error line for both kinds. The views below it
 * start the writes and pass their promises to `attempt`, which turns a failure into that line. A
 * film is handled here, a series by `SeriesWatchState`.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { messageKeyOf } from '@/app/messageKeyOf';
import { useTraktLook } from '@/data/links/traktLook';
import type { WatchSubject } from '@/data/titles/watchSubject';
import { useWatched } from '@/data/watched';
import { LongText } from '@/native/LongText';
import { CheckIcon } from '@/phone/ui/icons';
import { PageHeader } from '@/phone/ui/PageHeader';
import { colors, space, text } from '@/phone/ui/theme';
import { ActionButton } from './ActionButton';
import { SeriesWatchState } from './SeriesWatchState';
import { WatchedMark } from './WatchedMark';
import { WatchLink } from './WatchLink';

/** Marks a film, or the episodes of a series, as watched or not. */
export function WatchStatePage({ subject }: { subject: WatchSubject }) {
  const { t } = useTranslation();
  // A film has the id itself, a series has it on its copy. Null means that Trakt can't know the
  // title.
  const tmdbId = subject.kind === 'movie' ? subject.tmdbId : subject.copy.tmdbId;
  const look = useTraktLook(tmdbId);
  const [errorKey, setErrorKey] = useState<string | null>(null);
  // Takes a write that is already under way. The old error goes at once, so a second try doesn't
  // stand under the message of the first, and the rejection ends here, so callers needn't catch
  // it.
  const attempt = (write: Promise<void>) => {
    setErrorKey(null);
    void write.catch((error) => setErrorKey(messageKeyOf(error)));
  };
  // Handed to the series view as an element, for it to place. The alert text stays mounted while
  // empty, so that a screen reader can notice when it fills; its margins come only with an error.
  const head = (
    <>
      <WatchLink look={look} isKnown={tmdbId !== null} />
      <Text role="alert" style={errorKey ? styles.error : undefined}>
        {errorKey && t(errorKey)}
      </Text>
    </>
  );
  return (
    <View style={styles.page}>
      <PageHeader title={look === 'plain' ? t('tv.watchManager.localTitle') : 'Trakt'} />
      {subject.kind === 'movie' ? (
        <>
          {head}
          <FilmWatchState subject={subject} look={look} attempt={attempt} />
        </>
      ) : (
        <SeriesWatchState {...subject} look={look} attempt={attempt} head={head} />
      )}
    </View>
  );
}

type FilmWatchStateProps = {
  subject: Extract<WatchSubject, { kind: 'movie' }>;
  look: ReturnType<typeof useTraktLook>;
  attempt: (write: Promise<void>) => void;
};

function FilmWatchState({ subject: { title, canonicalRef }, look, attempt }: FilmWatchStateProps) {
  const { t } = useTranslation();
  // Asks about a single ref, so the sets that come back are only checked for this one.
  const { watchedRefs, busyRefs, loading, toggle } = useWatched([canonicalRef]);
  const isWatched = watchedRefs.has(canonicalRef);
  const state = isWatched ? 'tv.detail.watched' : 'tv.watchManager.notWatched';
  // While loading, the text says so and the button is busy: `isWatched` is false until the marks
  // are known, and a touch would act on a guess.
  return (
    <View style={styles.film}>
      <View style={styles.mark}>{isWatched && <WatchedMark look={look} size={40} />}</View>
      <LongText lines={2} style={styles.title}>
        {title}
      </LongText>
      <Text style={text.small}>{t(loading ? 'common.loading' : state)}</Text>
      <View style={styles.action}>
        <ActionButton
          isActive={isWatched}
          isBusy={loading || busyRefs.has(canonicalRef)}
          icon={(color) => <CheckIcon size={18} color={color} />}
          label={t(isWatched ? 'tv.detail.markUnwatched' : 'tv.detail.markWatched')}
          onPress={() => attempt(toggle({ kind: 'movie', canonicalRef }))}
        />
      </View>
    </View>
  );
}

/**
 * `mark` is 44 high whether or not the mark of 40 is in it, so the title doesn't jump when the
 * film is marked.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: colors.bg },
  error: { ...text.error, marginTop: space.sm, marginHorizontal: space.md },
  film: { alignItems: 'center', gap: space.sm, padding: space.lg },
  mark: { height: 44, justifyContent: 'center' },
  title: { ...text.title, textAlign: 'center' },
  action: { flexDirection: 'row', width: '100%', maxWidth: 400, marginTop: space.sm },
});
