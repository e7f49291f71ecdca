/*
 * Checks the translated tables against the English one. Each table is flattened to dotted keys
 * with their texts, and plural endings are stripped where languages may differ in their forms. The
 * last test goes through the shared i18n instance instead and leaves it in Portuguese.
 */
import { describe, expect, test } from 'vitest';
import { en } from './en';
import { i18n, SUPPORTED_LOCALES, setLocale } from './i18n';

const tables = import.meta.glob<object>('./texts/*.json', { import: 'default', eager: true });

/** `a.b.c` and its text, in the order of the table. */
const flat = (table: object, path = ''): [key: string, text: string][] =>
  Object.entries(table).flatMap(([name, value]): [string, string][] =>
    typeof value === 'string' ? [[`${path}${name}`, value]] : flat(value, `${path}${name}.`),
  );

const FORM = /_(zero|one|two|few|many|other)$/;
/**
 * `watchlist.count_other` becomes `watchlist.count`.
 */
const plain = (key: string) => key.replace(FORM, '');
/**
 * Sorted, so that a translation may put its values in another order; one that is repeated has to
 * be repeated there too.
 */
const found = (pattern: RegExp, text: string) => (text.match(pattern) ?? []).sort();

const english = new Map(flat(en));
const SLUGS = ['sports', 'movies', 'news', 'tr', 'de', 'uk', 'us', 'fr', 'es'];

describe.each(SUPPORTED_LOCALES.filter((locale) => locale !== 'en'))('%s', (locale) => {
  // A table that isn't found counts as empty, and the first test then fails for its lack of keys.
  const texts = flat(tables[`./texts/${locale}.json`] ?? {});
  const textOf = new Map(texts);

  test('has every text, and for counts no form that its grammar lacks', () => {
    expect([...new Set(texts.map(([key]) => plain(key)))].sort()).toEqual(
      [...new Set([...english.keys()].map(plain))].sort(),
    );
    // A form needs a category of this language and a text to fall back on, under the bare key or
    // `_other`. So `_few` can pass in Russian but not in German.
    const forms = new Intl.PluralRules(locale).resolvedOptions().pluralCategories;
    const wrong = texts.filter(([key]) => {
      const form = FORM.exec(key)?.[1] as Intl.LDMLPluralRule | undefined;
      return (
        form && (!forms.includes(form) || !(textOf.has(plain(key)) || textOf.has(`${plain(key)}_other`)))
      );
    });
    expect(wrong).toEqual([]);
  });

  test('says with the same values and numbers what English says', () => {
    const differing = texts.filter(([key, text]) => {
      // A form that English lacks is compared with the English text under the bare key. Where
      // neither exists, the original is empty, and a placeholder or digit in the translation
      // counts as a difference.
      const original = english.get(key) ?? english.get(plain(key)) ?? '';
      const same = (pattern: RegExp) => `${found(pattern, text)}` === `${found(pattern, original)}`;
      return !same(/\{\{\w+\}\}/g) || !same(/\d+/g) || text !== text.trim() || !text || text.includes('...');
    });
    expect(differing).toEqual([]);
  });

  test('names the free lists alike wherever they are offered, and each differently', () => {
    const names = SLUGS.map((slug) => textOf.get(`settings.demo_${slug}`));
    expect(SLUGS.map((slug) => textOf.get(`onboarding.demo_${slug}`))).toEqual(names);
    expect(new Set(names).size).toBe(SLUGS.length);
  });
});

test('no Arabic text begins with a Latin name, which would turn its line round', () => {
  // Digits, quotes and spaces at the start are skipped, as they are no letters. The placeholders
  // for the app's and the sports section's names count as Latin.
  const turned = flat(tables['./texts/ar.json'] ?? {}).filter(
    ([, text]) =>
      /\p{Script=Arabic}/u.test(text) && /^[^\p{L}{]*(\p{Script=Latin}|\{\{(app|sports)Name)/u.test(text),
  );
  expect(turned).toEqual([]);
});

test('Portuguese counts as Portugal does, where none is many', async () => {
  // setLocale is what turns `pt` into `pt-PT`; under plain `pt`, zero would take the singular
  // form.
  await setLocale('pt');
  const counted = [0, 1, 2].map((count) => i18n.t('watchlist.count', { count }));
  expect(counted).toEqual(['0 títulos', '1 título', '2 títulos']);
});
