/**
 * Fetches an update and checks it before anybody can open it. Fails when it isn't what was announced.
 * `onProgress` hears the percentage, or null while the size is unknown.
 */
export async function downloadPackage(
  url: string,
  sha256: string,
  onProgress: (pct: number | null) => void,
): Promise<Blob> {
  const response = await fetch(url);
  if (!response.ok || !response.body) throw new Error(`status ${response.status}`);
  const size = Number(response.headers.get('Content-Length'));
  const reader = response.body.getReader(); // televisions' browsers know no `for await` here
  const pieces: BlobPart[] = [];
  let received = 0;
  for (let { done, value } = await reader.read(); !done; { done, value } = await reader.read()) {
    pieces.push(value!);
    received += value!.byteLength;
    onProgress(size ? Math.floor((100 * received) / size) : null);
  }
  const file = new Blob(pieces);
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', await file.arrayBuffer()));
  const hex = Array.from(digest, (byte) => byte.toString(16).padStart(2, '0')).join('');
  if (hex !== sha256.toLowerCase()) throw new Error('wrong digest');
  return file;
}

/** Hands the checked file to the user: a browser can't install it itself. */
export function openPackage(file: Blob, name: string) {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}
