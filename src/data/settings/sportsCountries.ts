/*
 * Shows a fixed choice of countries with their flags and saves which of them are chosen.
 */
import { withOrWithout } from '@/data/groupPreferences';
import { flagOf } from '@/data/sports/countries';
import { usePreferencesEditor } from './usePreferencesEditor';

const COUNTRIES = 'TR GB US DE FR ES IT PT NL BE CH AT GR PL RO RU UA AZ SA QA AE BR AR CA'.split(' ');

/** Whose broadcasters come first among the channels of a match. */
export function useSportsCountries() {
  const { preferences, save, ...editor } = usePreferencesEditor();
  const isChosen = (code: string) => !!preferences?.sportsCountries.includes(code);
  return {
    ...editor,
    countries: COUNTRIES.map((code) => ({ code, flag: flagOf(code), isChosen: isChosen(code) })),
    toggle: (code: string) => {
      // Settled before saving, so the code is added or taken out as the user saw it, even if the
      // list handed to `save` differs.
      const isWanted = !isChosen(code);
      void save(({ sportsCountries }) => ({
        sportsCountries: withOrWithout(sportsCountries, code, isWanted),
      }));
    },
  };
}
