/**
 * A phone's keyboard takes room from the page. This makes the page as high as what is left, where a browser
 * doesn't, and keeps in sight what is typed in, with the button that comes after it. Returns its end.
 */
export function followKeyboard(): () => void {
  const view = window.visualViewport;
  if (!view) return () => {};
  const fit = () => {
    if (view.scale !== 1) return; // somebody looks closer
    // What lies over the page is as high as the screen, and such a browser moves that up by itself.
    const isCovered = document.querySelector('[aria-modal="true"]') !== null;
    document.documentElement.style.height = isCovered ? '' : `${view.height}px`;
    if (!isCovered) window.scrollTo(0, 0);
    showField();
  };
  view.addEventListener('resize', fit);
  document.addEventListener('focusin', showField);
  return () => {
    view.removeEventListener('resize', fit);
    document.removeEventListener('focusin', showField);
  };
}

function showField() {
  const field = document.activeElement;
  if (!(field instanceof HTMLInputElement)) return;
  const isAfter = (other: Element) =>
    (field.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING) !== 0;
  const button = [...document.querySelectorAll('[role="button"]')].find(isAfter);
  button?.scrollIntoView({ block: 'nearest' });
  field.parentElement?.scrollIntoView({ block: 'nearest' }); // with its label
}
