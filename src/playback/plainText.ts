/** The text of a file. Older ones are written in whatever computers used where they come from. */
export async function plainText(bytes: Uint8Array): Promise<string> {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    const { detect } = await import('chardet');
    return decoderFor(detect(bytes)).decode(bytes);
  }
}

function decoderFor(name: string | null): TextDecoder {
  try {
    return new TextDecoder(name ?? 'windows-1252');
  } catch {
    return new TextDecoder('windows-1252'); // browsers have given up some
  }
}
