import type { DeviceKind } from './device';
import { createScreenFrame, fitFrame, type ScreenSize, TV_SCREEN } from './screenFrame';

/** The page for a computer: one device on the desk, a switch to the other, and the keys. */
const PHONE_SCREEN: ScreenSize = { width: 390, height: 844 };

const desk = document.querySelector<HTMLElement>('#desk')!;
const device = document.querySelector<HTMLElement>('#device')!;
const turnButton = document.querySelector<HTMLElement>('#turn')!;

let kind: DeviceKind = location.hash === '#phone' ? 'phone' : 'tv';
let isTurned = false;
let frame: HTMLIFrameElement;

function show() {
  document.body.dataset.device = kind;
  for (const button of document.querySelectorAll<HTMLElement>('[data-kind]')) {
    button.ariaPressed = String(button.dataset.kind === kind);
  }
  frame = createScreenFrame(`/app?device=${kind}`, screenSize());
  device.replaceChildren(frame);
  scaleToFit();
}

function screenSize(): ScreenSize {
  if (kind === 'tv') return TV_SCREEN;
  return isTurned ? { width: PHONE_SCREEN.height, height: PHONE_SCREEN.width } : PHONE_SCREEN;
}

function scaleToFit() {
  const size = screenSize();
  Object.assign(frame.style, { width: `${size.width}px`, height: `${size.height}px` });
  const style = getComputedStyle(device);
  const bezel = Number.parseFloat(style.borderTopWidth) * 2;
  const room = { width: desk.clientWidth - bezel, height: desk.clientHeight - bezel };
  const shown = fitFrame(frame, size, room);
  Object.assign(device.style, { width: `${shown.width}px`, height: `${shown.height}px` });
}

for (const button of document.querySelectorAll<HTMLElement>('[data-kind]')) {
  button.onclick = () => {
    kind = button.dataset.kind as DeviceKind;
    history.replaceState(null, '', `#${kind}`);
    show();
  };
}
turnButton.onclick = () => {
  isTurned = !isTurned;
  scaleToFit();
  frame.contentWindow?.focus();
};
addEventListener('resize', scaleToFit);
// A click beside the screen must not take the remote away.
addEventListener('focus', () => frame.contentWindow?.focus());
show();
