export type ScreenSize = { width: number; height: number };

export const TV_SCREEN: ScreenSize = { width: 960, height: 540 };

/**
 * Shows a page on a screen of a fixed size, scaled to the room there is. The page inside sees the fixed
 * size, and its texts stay sharp.
 */
export function createScreenFrame(url: string, size: ScreenSize): HTMLIFrameElement {
  const frame = document.createElement('iframe');
  frame.src = url;
  frame.allow = 'autoplay; fullscreen; picture-in-picture';
  Object.assign(frame.style, {
    width: `${size.width}px`,
    height: `${size.height}px`,
    border: '0',
    display: 'block',
    transformOrigin: '0 0',
  });
  frame.onload = () => frame.contentWindow?.focus();
  return frame;
}

/** Scales the frame to fit and returns the size that it takes up. */
export function fitFrame(frame: HTMLIFrameElement, size: ScreenSize, room: ScreenSize): ScreenSize {
  const scale = Math.min(room.width / size.width, room.height / size.height);
  frame.style.transform = `scale(${scale})`;
  return { width: size.width * scale, height: size.height * scale };
}
