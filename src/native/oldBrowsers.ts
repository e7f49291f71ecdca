import 'core-js/stable';

/** What televisions' browsers lack beside the language itself, as far as the app uses it. */

// Chrome 105
Element.prototype.checkVisibility ??= function (this: Element) {
  return this.getClientRects().length > 0 && getComputedStyle(this).visibility === 'visible';
};

// Chrome 100
AbortSignal.prototype.throwIfAborted ??= function (this: AbortSignal) {
  if (this.aborted) throw new DOMException('This was ended', 'AbortError');
};

// Chrome 90
if (!takesSignal()) {
  const { addEventListener } = EventTarget.prototype;
  EventTarget.prototype.addEventListener = function (type, listener, options) {
    addEventListener.call(this, type, listener, options);
    const signal = typeof options === 'object' ? options.signal : undefined;
    if (signal)
      addEventListener.call(signal, 'abort', () => this.removeEventListener(type, listener, options));
  };
}

function takesSignal(): boolean {
  let isAsked = false;
  new EventTarget().addEventListener('x', null, {
    get signal() {
      isAsked = true;
      return undefined;
    },
  });
  return isAsked;
}

// Chrome 84
document.getAnimations ??= () => [];

// Chrome 83, Firefox 132
HTMLVideoElement.prototype.requestVideoFrameCallback ??= function (this: HTMLVideoElement, callback) {
  this.addEventListener('playing', () => callback(0, {} as VideoFrameCallbackMetadata), { once: true });
  return 0;
};

// Chrome 81: languages and countries then go by the names that they came with.
(Intl as { DisplayNames?: unknown }).DisplayNames ??= class {
  of() {}
};

// Chrome 80
HTMLVideoElement.prototype.getVideoPlaybackQuality ??= function (this: HTMLVideoElement) {
  const { webkitDecodedFrameCount: totalVideoFrames, webkitDroppedFrameCount: droppedVideoFrames } =
    this as unknown as Record<string, number>;
  return { totalVideoFrames, droppedVideoFrames } as VideoPlaybackQuality;
};
