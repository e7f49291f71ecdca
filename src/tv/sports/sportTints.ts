/*
 * Looks up a sport's background tint by its canonical name, so different spellings can share an
 * entry; a sport that is not in the table gives undefined.
 */
import { canonicalSport } from '@/data/sports/sports';

/** Dark grounds that tell the sports apart. */
const TINTS: Record<string, string> = {
  football: '#1A3322',
  basketball: '#3A2416',
  tennis: '#2F3316',
  volleyball: '#23234A',
  icehockey: '#16304A',
  handball: '#3A1F2E',
  f1: '#431A1E',
  mma: '#3A161F',
  baseball: '#1D3636',
  americanfootball: '#3A2C14',
  rugby: '#172B45',
  cricket: '#17362C',
};

export const sportTint = (sport: string) => TINTS[canonicalSport(sport)];
