import { deviceKind } from './device';
import { createScreenFrame, fitFrame, TV_SCREEN } from './deviceFrame';
import { loadFonts } from './fonts';
import { keyValueStore } from './keyValueStore';
import { startAnew } from './startAnew';

/**
 * The interface's page: settles how it is shown, then loads the app. Until `oldBrowsers` is there, it can only
 * use what Chrome 79 has.
 */
async function boot() {
  // A frame already has the right size, or in a zoomed browser a pixel less.
  const fits = parent !== window || (innerWidth === TV_SCREEN.width && innerHeight === TV_SCREEN.height);
  if (deviceKind === 'tv' && !fits) return showScaled();
  if (!('try' in Promise)) await import('./oldBrowsers'); // newer than all that the app needs
  // With a full disk the app still starts, and tells.
  await Promise.allSettled([
    keyValueStore.set('tesk.api.base', `${location.origin}/api/v1`),
    loadFonts(),
    deviceKind === 'tv' && import('./remote'), // a message can need its keys before the interface is there
  ]);
  await import('@/root/main').catch(startAnew);
}

/** Televisions report different sizes; the pages are laid out for one. */
function showScaled() {
  const frame = createScreenFrame(location.href, TV_SCREEN);
  const scaleToFit = () => {
    const room = { width: innerWidth, height: innerHeight };
    const { width, height } = fitFrame(frame, TV_SCREEN, room);
    frame.style.margin = `${(room.height - height) / 2}px ${(room.width - width) / 2}px`;
  };
  scaleToFit();
  addEventListener('resize', scaleToFit);
  document.querySelector('#root')!.replaceWith(frame);
  // Keys go on after a click on the margin.
  for (const event of ['click', 'focus']) addEventListener(event, () => frame.contentWindow?.focus());
}

void boot();
