export type PickedFile = { name: string; bytes: Uint8Array };

/** Lets the user choose a file of the device. `kinds` like ".srt,.vtt". Null when they choose none. */
export async function pickFile(kinds: string): Promise<PickedFile | null> {
  const input = document.createElement('input');
  input.type = 'file';
  input.accept = kinds;
  const chosen = new Promise<File | undefined>((resolve) => {
    input.onchange = () => resolve(input.files?.[0]);
    input.oncancel = () => resolve(undefined);
  });
  input.click();
  const file = await chosen;
  return file ? { name: file.name, bytes: new Uint8Array(await file.arrayBuffer()) } : null;
}
