/** Whether the word that protects from a slip was typed, in whatever case. Turkish has an i with and without a dot. */
export const isConfirmed = (typed: string, word: string) => folded(typed) === folded(word);

const folded = (text: string) => text.replaceAll('İ', 'I').replaceAll('ı', 'i').trim().toUpperCase();
