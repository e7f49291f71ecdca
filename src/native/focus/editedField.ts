/** The text field that has the keys now. */
export function editedField(): HTMLElement | null {
  const element = document.activeElement as HTMLElement | null;
  return element?.matches('textarea, input:not([type=checkbox]):not([type=range])') ? element : null;
}
