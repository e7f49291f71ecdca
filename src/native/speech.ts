/** What the browser hears, as its speech recognition tells it. */
type Recognition = {
  lang: string;
  interimResults: boolean;
  onresult: (event: { results: ArrayLike<ArrayLike<{ transcript: string }>> }) => void;
  onerror: (event: { error: string }) => void;
  onend: () => void;
  onsoundstart: () => void;
  onspeechstart: () => void;
  onspeechend: () => void;
  start(): void;
  abort(): void;
};

export type SpeechEvents = {
  /** What was understood so far. */
  onPartial: (text: string) => void;
  /** How much there is to hear, 0 to 1. */
  onLevel: (level: number) => void;
};

/** Nothing can listen here: no microphone, no permission, or no recognition. */
export class SpeechUnavailable extends Error {}

/** Listens until the user stops speaking. Empty when nothing was said or the listening was cancelled. */
export function recognizeSpeech(language: string, { onPartial, onLevel }: SpeechEvents): Promise<string> {
  const Engine = recognitionOfBrowser();
  if (!Engine) return Promise.reject(new SpeechUnavailable());
  return new Promise((resolve, reject) => {
    const recognition = new Engine();
    let heard = '';
    recognition.lang = speechLanguage(language);
    recognition.interimResults = true;
    recognition.onresult = ({ results }) => {
      heard = Array.from(results, (result) => result[0]?.transcript ?? '').join('');
      onPartial(heard);
    };
    // A browser doesn't say how loud it is, but what it takes for sound and for speech.
    recognition.onsoundstart = () => onLevel(0.4);
    recognition.onspeechstart = () => onLevel(1);
    recognition.onspeechend = () => onLevel(0);
    recognition.onerror = ({ error }) => {
      if (error === 'aborted') heard = '';
      else if (error !== 'no-speech') reject(new SpeechUnavailable(error));
    };
    recognition.onend = () => {
      current = null;
      resolve(heard.trim());
    };
    current = recognition;
    recognition.start();
  });
}

/** What is being recognized ends, with nothing heard. */
export const cancelSpeech = () => current?.abort();

let current: Recognition | null = null;

function recognitionOfBrowser() {
  const names = globalThis as { SpeechRecognition?: new () => Recognition } & {
    webkitSpeechRecognition?: new () => Recognition;
  };
  return names.SpeechRecognition ?? names.webkitSpeechRecognition;
}

/** Recognition wants a country as well. */
function speechLanguage(language: string): string {
  const [name] = language.toLowerCase().split('-');
  if (name === 'tr') return 'tr-TR';
  return name === 'en' || !name ? 'en-US' : language;
}
