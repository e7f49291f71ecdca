export type SoundFrame = {
  codec: string;
  channels: number;
  rate: number;
  samples: number;
  data: Uint8Array;
  /** AAC only: what its decoder has to know. */
  setup?: Uint8Array;
};

/** What begins at the first byte: its length is 0 if no frame does, and more than there is if it must still come. */
export type FrameHead = { length: number; frame?: (whole: Uint8Array) => SoundFrame | null };

export const NO_FRAME: FrameHead = { length: 0 };
