// In slices, of which a screen loads only those that it draws.
import '@fontsource/golos-text/400.css';
import '@fontsource/golos-text/600.css';
import '@fontsource/golos-text/700.css';
import '@fontsource/golos-text/800.css';
import '@fontsource/ibm-plex-sans-arabic/400.css';
import '@fontsource/ibm-plex-sans-arabic/600.css';
import '@fontsource/ibm-plex-sans-arabic/700.css';
import '@fontsource/noto-emoji/400.css';
import '@fontsource/schibsted-grotesk/400.css';
import '@fontsource/schibsted-grotesk/600.css';
import '@fontsource/schibsted-grotesk/700.css';
import '@fontsource/schibsted-grotesk/800.css';
import '@fontsource/spline-sans-mono/500.css';
import flags from 'country-flag-emoji-polyfill/dist/TwemojiCountryFlags.woff2?url';

// Many systems draw a flag as two letters. Loaded when the first one is drawn.
document.fonts.add(new FontFace('Flags', `url(${flags})`, { unicodeRange: 'U+1F1E6-1F1FF' }));

/** Before the first text is drawn, so that none jumps. */
export async function loadFonts(): Promise<void> {
  const weights = [400, 600, 700, 800].map((weight) => `${weight} 16px "Schibsted Grotesk"`);
  await Promise.allSettled(
    [...weights, '500 16px "Spline Sans Mono"'].map((font) => document.fonts.load(font)),
  );
}
