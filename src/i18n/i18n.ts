import i18next from 'i18next';
import { initReactI18next } from 'react-i18next';
import { brandInfo } from '@/brand';
import { deviceLanguage } from '@/native/device';
import { keyValueStore } from '@/native/keyValueStore';
import { setPageLanguage } from '@/native/pageLanguage';
import { en } from './en';

/** In the order of the menus, each named in itself. */
export const LOCALE_ENDONYMS = {
  en: 'English',
  tr: 'Türkçe',
  de: 'Deutsch',
  es: 'Español',
  fr: 'Français',
  it: 'Italiano',
  nl: 'Nederlands',
  pt: 'Português',
  ru: 'Русский',
  ar: 'العربية',
};

export type Locale = keyof typeof LOCALE_ENDONYMS;
export const SUPPORTED_LOCALES = Object.keys(LOCALE_ENDONYMS) as Locale[];

/** The one translator. Starts in English; the user's choice is applied right after. */
export const i18n = i18next.createInstance();
void i18n.use(initReactI18next).init({
  lng: 'en',
  fallbackLng: 'en',
  resources: { en: { translation: en } },
  nsSeparator: false,
  interpolation: {
    escapeValue: false,
    defaultVariables: {
      appName: brandInfo.displayName,
      sportsName: brandInfo.sportsSectionName,
      freeListsSite: brandInfo.freeListsUrl.replace(/^https?:\/\//, ''),
    },
  },
  initAsync: false,
  returnNull: false,
});

/** Kept as they are written: only that of the language one reads is gone through. */
const tables = import.meta.glob<string>('./texts/*.json', { query: '?raw', import: 'default', eager: true });

/** Until the next start. */
export async function showLocale(locale: Locale) {
  const table = tables[`./texts/${locale}.json`];
  const language = locale === 'pt' ? 'pt-PT' : locale; // `pt` alone counts and writes dates as Brazil does
  if (table && !i18n.hasResourceBundle(language, 'translation')) {
    i18n.addResourceBundle(language, 'translation', JSON.parse(table));
  }
  setPageLanguage(language);
  await i18n.changeLanguage(language);
}

export async function setLocale(locale: Locale): Promise<void> {
  await showLocale(locale);
  await keyValueStore.set(LOCALE_KEY, locale).catch(() => {}); // the choice stands for this run
}

export async function applyPersistedLocale(): Promise<void> {
  const stored = await keyValueStore.get(LOCALE_KEY);
  const locale = SUPPORTED_LOCALES.find((known) => known === stored);
  if (locale) await showLocale(locale);
}

export const deviceLocale = SUPPORTED_LOCALES.find((code) => deviceLanguage.toLowerCase().startsWith(code));

/** For a first run: the device's own language, unless one was chosen already. */
export async function adoptDeviceLocale(): Promise<void> {
  if (deviceLocale && (await keyValueStore.get(LOCALE_KEY)) === null) await setLocale(deviceLocale);
}

const LOCALE_KEY = 'tesk.locale';
