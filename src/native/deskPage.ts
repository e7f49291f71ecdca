import type { DeviceKind } from './device';
import './fonts';
import { createScreenFrame, fitFrame, type ScreenSize, TV_SCREEN } from './deviceFrame';

/**
 * The page for a computer: one device on the desk, a switch to the other, and the keys. It goes without
 * `oldBrowsers`, so only with what Chrome 79 has.
 */
const PHONE_SCREEN: ScreenSize = { width: 390, height: 844 };

const desk = document.querySelector<HTMLElement>('#desk')!;
const device = document.querySelector<HTMLElement>('#device')!;
const turnButton = document.querySelector<HTMLElement>('#turn')!;

let kind: DeviceKind = location.hash === '#phone' ? 'phone' : 'tv';
let isTurned = false;
let frame: HTMLIFrameElement;

export function openDesk(textOf: (key: string) => string) {
  for (const element of document.querySelectorAll<HTMLElement>('[data-text]'))
    element.textContent = textOf(element.dataset.text!);
  show();
}

function show() {
  document.body.dataset.device = kind;
  for (const button of document.querySelectorAll<HTMLElement>('[data-kind]')) {
    button.setAttribute('aria-pressed', String(button.dataset.kind === kind));
  }
  frame = createScreenFrame(`/app?device=${kind}`, screenSize());
  device.textContent = '';
  device.append(frame);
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
  // A phone is never larger than life, or it would grow when it is turned.
  const most = kind === 'phone' ? size : { width: Infinity, height: Infinity };
  const room = {
    width: Math.min(most.width, desk.clientWidth - bezel),
    height: Math.min(most.height, desk.clientHeight - bezel),
  };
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
};
addEventListener('resize', scaleToFit);
// The device has the keys, also after a click beside it and when the user comes back to the window.
for (const event of ['click', 'focus']) addEventListener(event, () => frame.contentWindow?.focus());
