import { startAddress } from '@/native/device';

/**
 * What a television's code or link opened the app for: one shows a code that signs it in, the other asks for a
 * subtitles account. Null for whoever came by themselves.
 */
export const tvLink =
  startAddress.pathname === '/account'
    ? {
        code: startAddress.searchParams.get('code') ?? '',
        wantsSubtitles: startAddress.searchParams.get('integration') === 'opensubtitles',
      }
    : null;
