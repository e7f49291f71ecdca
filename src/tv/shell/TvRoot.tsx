/*
 * Puts the state of the catalog on one screen: a text while it is prepared or has failed, a
 * percentage as long as the gate reports progress, and the number of channels, movies and series
 * once the phase is 'ready'. The button starts the preparation again. Beside the drawing, remote
 * events are passed on to noteTvInteraction, and the EPG work starts when the catalog is ready.
 */
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { Text, View } from 'react-native';
import { retryCatalogPrepare } from '@/data/catalogFlows';
import { useCatalogStore } from '@/data/catalogStore';
import { startEpgNowAllWarm } from '@/data/epgNow';
import { noteTvInteraction } from '@/data/tvWorkIdle';
import { useCatalogGate } from '@/data/useCatalogGate';
import { onRemoteEvent } from '@/native/remote';
import { FocusPressable } from '@/tv/ui/FocusPressable';
import { theme, tvType } from '@/tv/ui/theme';

export function TvRoot() {
  const { t } = useTranslation();
  const { phase, progress } = useCatalogGate();
  // Without a selector this follows the whole store, so any change in it draws the screen again.
  const { channels, movies, series, error } = useCatalogStore();
  // What onRemoteEvent returns becomes the cleanup of the effect; braces around the call would
  // lose it.
  useEffect(() => onRemoteEvent(noteTvInteraction), []);
  useEffect(() => {
    // Runs when the phase changes, not with each render. A phase that leaves 'ready' and comes
    // back to it starts this again.
    if (phase === 'ready') startEpgNowAllWarm();
  }, [phase]);
  const text = { color: theme.colors.textPrimary, fontFamily: theme.fonts.body, fontSize: tvType.page };
  return (
    <View
      style={{
        flex: 1,
        alignItems: 'center',
        justifyContent: 'center',
        gap: 16,
        backgroundColor: theme.colors.bg,
      }}
    >
      {phase !== 'ready' && <Text style={text}>{t(error ? 'tv.boot.error' : 'tv.boot.prepareTitle')}</Text>}
      {progress && <Text style={text}>{t('tv.boot.percent', { pct: progress.pct })}</Text>}
      {phase === 'ready' && (
        <Text style={text} testID="library">
          {[
            t('tv.live.channelsCount', { count: channels.length }),
            t('tv.grid.moviesCount', { count: movies.length }),
            t('tv.grid.seriesCount', { count: series.length }),
          ].join(' · ')}
        </Text>
      )}
      <FocusPressable autoFocus onPress={retryCatalogPrepare}>
        <Text style={[text, { padding: 12 }]}>{t('tv.boot.retry')}</Text>
      </FocusPressable>
    </View>
  );
}
