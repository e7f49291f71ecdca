/*
 * Finds the audio tracks in the first bytes of a transport stream: the table under number 0 says
 * where the programmes' tables are, and the first of those that is whole gives the answer.
 */
import { createSections } from './sections';
import { readProgrammes, readTracks, type TableTrack } from './tables';
import { createPacketCutter } from './transportPackets';

/** The sounds that the beginning of a piece of MPEG-TS names. None for anything else. */
export function soundsOf(piece: Uint8Array): TableTrack[] {
  const tables = new Map([[0, createSections()]]);
  for (const packet of createPacketCutter()(piece)) {
    const section = tables.get(packet.pid)?.(packet);
    if (!section) continue;
    if (packet.pid !== 0) return readTracks(section).filter(({ kind }) => kind === 'audio');
    for (const pid of readProgrammes(section)) tables.set(pid, createSections());
  }
  return [];
}

export function hasOnlyDolby(piece: Uint8Array): boolean {
  const sounds = soundsOf(piece);
  // `every` is true of an empty list, so a piece without known sounds has to be ruled out first.
  return sounds.length > 0 && sounds.every(({ codec }) => codec === 'dolby');
}
