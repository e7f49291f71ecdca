import { useEffect } from 'react';
import { cancelPin } from '@/data/adultLock';
import { useCatalogGate } from '@/data/catalog/useCatalogGate';
import { useFirstRun } from '@/data/firstRun/useFirstRun';
import { startEpgNowAllWarm } from '@/data/guide/epgNow';
import { mendOnReturn } from '@/data/mendOnReturn';
import { noteInteraction } from '@/data/workIdle';
import { onAnyKey } from '@/native/remote';
import { FirstRun } from './firstRun/FirstRun';
import { closeAllOverlays, resetShell, stopPlayback } from './shell/shell';
import { TvPrepareLibrary } from './shell/TvPrepareLibrary';
import { TvSplash } from './shell/TvSplash';
import { TvShell } from './TvShell';

/** The TV interface: its pages once the library is at hand, and until then what it waits for. */
export function TvRoot() {
  const { phase } = useCatalogGate();
  const firstRun = useFirstRun('tesk.tv.onboarded');
  useEffect(() => onAnyKey(noteInteraction), []);
  useEffect(mendOnReturn, []);
  useEffect(() => leave, []);
  useEffect(() => {
    if (phase === 'ready') return startEpgNowAllWarm();
    // What was open belonged to the library that has gone.
    closeAllOverlays();
    stopPlayback();
    cancelPin();
  }, [phase]);

  if (firstRun.state === 'runs') return <FirstRun onEnd={firstRun.end} />;
  if (firstRun.state === 'unknown' || phase === 'splash') return <TvSplash />;
  return phase === 'prepare' ? <TvPrepareLibrary /> : <TvShell />;
}

/** For the next owner. */
function leave() {
  resetShell();
  cancelPin();
}
