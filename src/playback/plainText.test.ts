/*
 * Encodes sample texts in several ways and expects plainText to give them back, whether strict
 * UTF-8 succeeds or the encoding has to be detected.
 */
import { expect, test } from 'vitest';
import { plainText } from './plainText';

/**
 * Turns the decoder around: all 256 byte values are decoded once, and a letter's position in that
 * string is its byte. Each letter must exist in the encoding, since a missing one gives -1, stored
 * as 255.
 */
const written = (text: string, code: string) => {
  const letters = new TextDecoder(code).decode(Uint8Array.from({ length: 256 }, (_, i) => i));
  return Uint8Array.from(text, (letter) => letters.indexOf(letter));
};

const turkish = 'Şimdi gitmem gerekiyor, çünkü geç oldu.\nBana güvenmiyor musun?\nIşığı söndür.';
const russian = 'Привет, как дела?\nЯ не знаю, что сказать.';
const arabic =
  'لا أستطيع أن أصدق أنك فعلت هذا من أجلي.\nإلى أين تذهبون الآن؟ الوقت متأخر جدا.\nقال لي والدي إن المدينة كانت جميلة في ذلك الوقت.';

test.each([
  { code: 'UTF-8', text: turkish, bytes: new TextEncoder().encode(turkish) },
  { code: 'windows-1254', text: turkish, bytes: written(turkish, 'windows-1254') },
  { code: 'windows-1251', text: russian, bytes: written(russian, 'windows-1251') },
  { code: 'windows-1256', text: arabic, bytes: written(arabic, 'windows-1256') },
  {
    code: 'UTF-16',
    text: russian,
    bytes: new Uint8Array(Uint16Array.from(`\uFEFF${russian}`, (letter) => letter.charCodeAt(0)).buffer),
  },
])('reads $code', async ({ text, bytes }) => {
  expect(await plainText(bytes)).toBe(text);
});
