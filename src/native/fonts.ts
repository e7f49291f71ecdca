// In slices, of which a screen loads only those that it draws.
import '@fontsource/noto-emoji/400.css';
import '@fontsource/schibsted-grotesk/400.css';
import '@fontsource/schibsted-grotesk/600.css';
import '@fontsource/schibsted-grotesk/700.css';
import '@fontsource/schibsted-grotesk/800.css';
import '@fontsource/spline-sans-mono/500.css';

/** Before the first text is drawn, so that none jumps. */
export async function loadFonts(): Promise<void> {
  const weights = [400, 600, 700, 800].map((weight) => `${weight} 16px "Schibsted Grotesk"`);
  await Promise.allSettled(
    [...weights, '500 16px "Spline Sans Mono"'].map((font) => document.fonts.load(font)),
  );
}
