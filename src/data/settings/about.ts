import { useQuery } from '@tanstack/react-query';
import { api } from '@/api/api';
import { keys } from '@/app/queryKeys';
import { brandInfo } from '@/brand';
import { usePublicUrl } from '@/data/publicUrl';

export const SUPPORT_ADDRESS = `support@${brandInfo.domain}`;

/** Null until the service has told it. */
export const useServerVersion = () =>
  useQuery({ queryKey: keys.health, queryFn: api.meta.health, staleTime: Infinity }).data?.version ?? null;

const LEGAL_TEXTS = {
  privacy: {
    titleKey: 'settings.legalPrivacy',
    summaryKey: 'settings.privacySummary',
    readAtKey: 'settings.privacyReadAt',
  },
  terms: {
    titleKey: 'settings.legalTerms',
    summaryKey: 'settings.termsSummary',
    readAtKey: 'settings.termsReadAt',
  },
};

export type LegalKind = keyof typeof LEGAL_TEXTS;

/** The short form of a legal text, and where the whole one stands: `url` to open, `display` to be read. */
export function useLegalText(kind: LegalKind) {
  const { full, display } = usePublicUrl();
  return { ...LEGAL_TEXTS[kind], url: `${full}/${kind}`, display: `${display}/${kind}` };
}
