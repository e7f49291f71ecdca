/*
 * Works out the texts and the picture kind of a linked device from its plain data. The title is
 * chosen first, and the facts then leave out a model that already serves as the title.
 */
import type { LinkedDeviceDto } from '@/api/contracts/auth';

/** Turns a platform's name into the words of the app's language. */
type PlatformLabel = (platform: string) => string;

const TV_PLATFORMS = ['androidtv', 'tvos', 'tizen', 'webos'];

export function deviceCardKind(platform: string): 'tv' | 'browser' | 'phone' {
  if (TV_PLATFORMS.includes(platform)) return 'tv';
  return platform === 'web' ? 'browser' : 'phone';
}

/**
 * An empty name counts as none, hence `||` and not `??`.
 */
export const deviceTitle = (
  { name, model, platform }: Pick<LinkedDeviceDto, 'name' | 'model' | 'platform'>,
  label: PlatformLabel,
): string => name || model || label(platform);

/** What tells two devices with the same title apart. */
export function deviceMetaParts(
  device: Pick<LinkedDeviceDto, 'id' | 'name' | 'model' | 'platform'>,
  label: PlatformLabel,
): string[] {
  const { id, model, platform } = device;
  const isInTitle = model === deviceTitle(device, label);
  return [label(platform), ...(model && !isInTitle ? [model] : []), deviceShortId(id)];
}

/**
 * Punctuation goes before counting: 'ab-12.cdef' has eight signs and becomes AB12-CDEF.
 */
export function deviceShortId(id: string): string {
  const signs = id.replace(/[^a-z0-9]/gi, '').toUpperCase();
  return signs.length < 8 ? signs : `${signs.slice(-8, -4)}-${signs.slice(-4)}`;
}
