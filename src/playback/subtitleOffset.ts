const STEP_MS = 100;
const MOST_MS = 60_000;

/** How much later the subtitles come than they were made for, one step on. */
export const steppedOffset = (ms: number, by: -1 | 1) =>
  Math.min(Math.max(-MOST_MS, ms + by * STEP_MS), MOST_MS);

export const offsetText = (ms: number) => `${ms < 0 ? '−' : '+'}${(Math.abs(ms) / 1000).toFixed(1)} s`;
