import type { PlaylistDto } from '@/api/contracts/playlists';

const DAY_MS = 86_400_000;
export const EXPIRY_WARN_DAYS = 5;

export type PlaylistExpiry = {
  playlistId: string;
  playlistName: string;
  /** Whole days left, negative once it has run out. */
  days: number;
  expiresAt: Date;
  expired: boolean;
};

/** When the provider's account runs out; null when the provider doesn't say. */
export function expiryOf(playlist: PlaylistDto, now = Date.now()): PlaylistExpiry | null {
  const expiresAt = new Date(playlist.providerExpiresAt ?? '');
  const days = Math.floor((expiresAt.getTime() - now) / DAY_MS);
  if (Number.isNaN(days)) return null;
  return { playlistId: playlist.id, playlistName: playlist.name, days, expiresAt, expired: days < 0 };
}

/** Those that need a warning, the most urgent first. */
export const expiringPlaylists = (playlists: readonly PlaylistDto[], now = Date.now()): PlaylistExpiry[] =>
  playlists
    .flatMap((playlist) => expiryOf(playlist, now) ?? [])
    .filter(({ days }) => days <= EXPIRY_WARN_DAYS)
    .sort((a, b) => a.days - b.days);
