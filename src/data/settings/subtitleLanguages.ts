import { useMemo, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { MAX_OPEN_SUBTITLE_LANGUAGES, type OpenSubtitlesLanguagesDto } from '@/api/contracts/integrations';
import { withOrWithout } from '@/data/groupPreferences';

type Languages = OpenSubtitlesLanguagesDto['items'];

/** Chosen in the order in which they are wanted; to move one to the end, it is taken out and chosen again. */
export function useSubtitleLanguages(languages: Languages, saved: readonly string[]) {
  const { t } = useTranslation();
  const [codes, setCodes] = useState([...saved]);
  const [former, setFormer] = useState(saved.join());
  if (former !== saved.join()) {
    setFormer(saved.join());
    setCodes([...saved]);
  }
  const rows = useMemo(
    () =>
      languages.map(({ code, name }) => {
        const place = codes.indexOf(code);
        return {
          id: code,
          name,
          hint: place < 0 ? code.toUpperCase() : t('settings.openSubPriority', { n: place + 1 }),
          isChosen: place >= 0,
          isFree: place >= 0 || codes.length < MAX_OPEN_SUBTITLE_LANGUAGES,
        };
      }),
    [languages, codes, t],
  );
  const toggle = ({ id, isFree, isChosen }: (typeof rows)[number]) => {
    if (isFree) setCodes(withOrWithout(codes, id, !isChosen));
  };
  return { codes, rows, toggle };
}

/** Those that are chosen, by their names; null when none is. */
export const languageNames = (codes: readonly string[], languages: Languages): string | null =>
  codes
    .map((code) => languages.find((language) => language.code === code)?.name ?? code.toUpperCase())
    .join(', ') || null;
