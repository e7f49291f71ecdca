/*
 * Draws the subtitles found online for what plays, in place of the sheet's former list until the
 * user goes back. Search state and results live in a store of the player, not in this component,
 * so they outlast its closing. Opening it starts a search if there are no results yet; choosing a
 * row loads that subtitle and closes the sheet if that succeeds.
 */
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import type { SubtitleResultDto } from '@/api/contracts/integrations';
import { ClosedByBack } from '@/native/back';
import { Touchable } from '@/native/touch/Touchable';
import { Button } from '@/phone/ui/Button';
import { LoadingState } from '@/phone/ui/EmptyState';
import { BackIcon, SearchIcon } from '@/phone/ui/icons';
import { colors, space, TOUCH, text } from '@/phone/ui/theme';
import { resultRow } from '@/playback/choiceRows';
import { searchSubtitles } from '@/playback/onlineSubtitles';
import { showSubtitle } from '@/playback/tracks';
import { useOnlineSubtitles, usePlayer } from '@/playback/usePlaying';
import { Choice, ChoiceList } from './ChoiceList';
import { closeSheet } from './pageState';

/** What OpenSubtitles has for the film. It is asked once; what it found stays. */
export function OnlineSubtitleList({ onBack }: { onBack: () => void }) {
  const { t } = useTranslation();
  const player = usePlayer();
  // Takes the whole state, since resultRow needs it to build each row.
  const online = useOnlineSubtitles((subtitles) => subtitles);
  const { results, isSearching, loadingId, errorKey } = online;
  const search = () => void searchSubtitles(player.subtitles);
  // Reads the store directly and not the results of the drawing, so that `player` is the only
  // dependency. With the results among them, a search that found nothing could start the next one.
  useEffect(() => {
    if (player.subtitles.getState().results.length === 0) void searchSubtitles(player.subtitles);
  }, [player]);
  // The sheet stays open until showSubtitle is done. If it gives false, the list remains, and the
  // user can pick another.
  const choose = async (result: SubtitleResultDto) => {
    if (await showSubtitle(player, result)) closeSheet();
  };
  // One job at a time: during a search or a load, both the search key and the rows are disabled.
  const isBusy = isSearching || loadingId !== null;
  return (
    <>
      <ClosedByBack close={onBack} />
      <View style={styles.head}>
        <Touchable label={t('common.back')} onPress={onBack} style={styles.key}>
          <BackIcon size={20} color={colors.textPrimary} />
        </Touchable>
        <Text style={styles.title}>{['OpenSubtitles', results.length || ''].join(' ')}</Text>
        <Touchable label={t('player.searchSubtitles')} disabled={isBusy} onPress={search} style={styles.key}>
          <SearchIcon size={20} color={isBusy ? colors.outline : colors.textPrimary} />
        </Touchable>
      </View>
      <ChoiceList>
        {errorKey && results.length > 0 && (
          <Text numberOfLines={2} style={styles.error}>
            {t(errorKey)}
          </Text>
        )}
        {results.map((result) => {
          // `id` is taken out because React wants the key given by itself and not in a spread.
          const { id, ...row } = resultRow(result, online, t);
          return <Choice key={id} {...row} disabled={isBusy} onPress={() => choose(result)} />;
        })}
        {results.length === 0 && <NoResults isSearching={isSearching} errorKey={errorKey} onRetry={search} />}
      </ChoiceList>
    </>
  );
}

/**
 * An error has two places: above the list if older results are still there, and in here if there
 * are none.
 */
type NoResultsProps = { isSearching: boolean; errorKey: string | null; onRetry: () => void };

/**
 * The search is tested first, so a retry shows the loading sign and not the former error. "Nothing
 * found" has no retry button; only an error does.
 */
function NoResults({ isSearching, errorKey, onRetry }: NoResultsProps) {
  const { t } = useTranslation();
  if (isSearching) return <LoadingState label={t('common.loading')} />;
  return (
    <View style={styles.none}>
      <Text style={styles.reason}>{t(errorKey ?? 'player.subtitleNoResults')}</Text>
      {errorKey && <Button kind="ghost" label={t('common.retry')} onPress={onRetry} />}
    </View>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: space.sm },
  key: { width: TOUCH, height: TOUCH, alignItems: 'center', justifyContent: 'center' },
  title: { ...text.strong, flex: 1 },
  error: { ...text.error, paddingHorizontal: space.md, paddingBottom: space.sm },
  none: { alignItems: 'center', gap: space.md, padding: space.xl },
  reason: { ...text.body, textAlign: 'center' },
});
