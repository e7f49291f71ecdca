/** What MP4 says of AV1 and VP9 before their pictures. Everything in it stands in the codec's long name as well. */
export const RECORDS: Record<string, (codec: string) => Uint8Array> = {
  /** Like `av01.0.04M.08.0.110`: profile, level and tier, depth, without colours, how many colours to a point. */
  av1(codec) {
    const [, profile, level = '', depth, isGrey = '0', colour = '110'] = codec.split('.');
    const isHighTier = level.endsWith('H');
    const depthBits = (Number(depth) > 8 ? 4 : 0) + (Number(depth) > 10 ? 2 : 0) + Number(isGrey);
    const colourBits = Number(colour[0]) * 8 + Number(colour[1]) * 4 + Number(colour[2]);
    return Uint8Array.of(
      0x81,
      (Number(profile) << 5) | Number.parseInt(level, 10),
      (isHighTier ? 128 : 0) | (depthBits << 4) | colourBits,
      0,
    );
  },
  /** Like `vp09.00.21.08.01.01.01.01.00`: profile, level, depth, colours to a point, and what the colours mean. */
  vp9(codec) {
    const numbers = codec.split('.').slice(1).map(Number);
    const [
      profile = 0,
      level = 0,
      depth = 8,
      colour = 1,
      primaries = 1,
      transfer = 1,
      matrix = 1,
      isFull = 0,
    ] = numbers;
    const colours = [primaries, transfer, matrix];
    return Uint8Array.of(1, 0, 0, 0, profile, level, (depth << 4) | (colour << 1) | isFull, ...colours, 0, 0);
  },
};
