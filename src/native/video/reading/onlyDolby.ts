/*
 * Follows a piece's tables from the programme list to the first track list that is complete, and
 * lets that one decide.
 */
import { createSections } from './sections';
import { readProgrammes, readTracks } from './tables';
import { createPacketCutter } from './transportPackets';

/** Whether a piece of MPEG-TS has Dolby sound and no other. */
export function hasOnlyDolby(piece: Uint8Array): boolean {
  const tables = new Map([[0, createSections()]]);
  for (const packet of createPacketCutter()(piece)) {
    const section = tables.get(packet.pid)?.(packet);
    if (!section) continue;
    if (packet.pid !== 0) {
      const sounds = readTracks(section).filter(({ kind }) => kind === 'audio');
      return sounds.length > 0 && sounds.every(({ codec }) => codec === 'dolby');
    }
    // Track lists can only be collected once their packet ids are known from here.
    for (const pid of readProgrammes(section)) tables.set(pid, createSections());
  }
  // No complete track list was found.
  return false;
}
