import { beforeEach, expect, test } from 'vitest';
import { launch } from '@/playback/launch';

const { handleBack, registerBackHandler } = await import('./backKeys');
const { holdRail, useRailStore } = await import('./rail');
const { navigate, openOverlay, resetShell, startPlayback, useTvShell } = await import('./shell');

const film = { type: 'vod', title: 'Film', url: 'http://x', canonicalRef: 'tmdb:1' } as const;
const overlay = () => null;
/**
 * The route with one plus per overlay: 'live++' is the live page under two overlays.
 */
const place = () => {
  const { route, overlays } = useTvShell.getState();
  return `${route}${'+'.repeat(overlays.length)}`;
};

// The rail has a store of its own that resetShell doesn't touch, so a test that widened it would
// change where Back leads in the next.
beforeEach(() => {
  resetShell();
  useRailStore.setState({ expanded: false });
  holdRail({ requestTVFocus: () => {} });
});

test('Back undoes, then closes what is on top, then goes to the rail, then home, then out', () => {
  const log: string[] = [];
  navigate('live');
  let panelOpen = true;
  // Returns true once, while the panel is open, and false afterwards, so the second Back that
  // reaches the page goes on to the rail.
  registerBackHandler('live', () => {
    const wasOpen = panelOpen;
    panelOpen = false;
    return wasOpen;
  });
  openOverlay(overlay);
  // push returns the new length, so only the first call counts as undone. Registered with one
  // overlay open, the handler has depth 1 and isn't asked while a second one lies on top.
  const release = registerBackHandler('overlay', () => log.push('undone') === 1);
  openOverlay(overlay);
  const steps = [place()];
  const back = () => {
    const used = handleBack();
    steps.push(used ? place() : 'out');
  };
  for (let i = 0; i < 3; i++) back(); // the upper overlay, the lower one's own undoing, the lower overlay
  release();
  back();
  back();
  // The rail's requestTVFocus does nothing here, so the Back before this left the store unchanged.
  useRailStore.setState({ expanded: true }); // as the rail reports when it has the focus
  back();
  back();
  expect(steps).toEqual(['live++', 'live+', 'live+', 'live', 'live', 'live', 'home', 'out']);
});

test('going to another page closes all overlays', () => {
  openOverlay(overlay);
  openOverlay(overlay);
  navigate('live');
  expect(place()).toBe('live');
});

// The first launch is cancelled by Back, the second finds another overlay stack than it started
// with, and only the third is left undisturbed until its answer comes.
test('Back gives up what is on its way, and an overlay is elsewhere', async () => {
  const opened: string[] = [];
  const begin = (name: string) =>
    launch(
      async () => name,
      () => void opened.push(name),
    );
  const given = begin('given up');
  expect(handleBack()).toBe(true);
  await given;
  const late = begin('late');
  openOverlay(overlay);
  await late;
  await begin('in time');
  expect(opened).toEqual(['in time']);
});

// toBe compares identity, so the first request itself must still be there.
test('while something plays, nothing else starts', () => {
  startPlayback(film);
  startPlayback({ ...film, title: 'Late' });
  expect(useTvShell.getState().playback).toBe(film);
});
