/** The size of the screen when the app started, px; what a page that never changes its size is laid out for. */
export const screenSize = { width: globalThis.innerWidth || 0, height: globalThis.innerHeight || 0 };
