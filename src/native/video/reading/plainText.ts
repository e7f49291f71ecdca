/** A line's text as it is read, without how it looks and where it stands. */
export function plainText(codec: string, line: string): string {
  const isStyled = codec.startsWith('S_TEXT/ASS') || codec.startsWith('S_TEXT/SSA');
  const text = isStyled ? line.split(',').slice(8).join(',') : line; // eight fields come before it
  return text
    .replace(/\{\\[^}]*\}/g, '')
    .replace(/<\/?[a-z][^>]*>/gi, '')
    .replace(/\\N/gi, '\n')
    .replace(/\\h/g, ' ')
    .replace(/\r/g, '')
    .trim();
}
