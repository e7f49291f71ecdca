import { toggled } from '@/data/groupPreferences';
import { flagOf } from '@/data/sports/countries';
import { usePreferencesEditor } from './usePreferencesEditor';

const COUNTRIES = 'TR GB US DE FR ES IT PT NL BE CH AT GR PL RO RU UA AZ SA QA AE BR AR CA'.split(' ');

/** Whose broadcasters come first among the channels of a match. */
export function useSportsCountries() {
  const { preferences, save, ...editor } = usePreferencesEditor();
  return {
    ...editor,
    countries: COUNTRIES.map((code) => ({
      code,
      flag: flagOf(code),
      isChosen: !!preferences?.sportsCountries.includes(code),
    })),
    toggle: (code: string) =>
      void save(({ sportsCountries }) => ({ sportsCountries: toggled(sportsCountries, code) })),
  };
}
