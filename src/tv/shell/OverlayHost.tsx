/*
 * Draws the stack of overlays from the shell store, each in a Layer of its own, with the last one
 * visible. An entry holds either a function that draws it or the name of a page with its props.
 */
import type { ComponentType } from 'react';
import { Layer } from './Layer';
import { type OverlayEntry, type OverlayPages, useIsScreenFree, useTvShell } from './shell';

type Pages = { [Name in keyof OverlayPages]: ComponentType<OverlayPages[Name]> };

/** What was opened over the pages, each with its place kept until it is on top again. */
export function OverlayHost({ pages }: { pages: Pages }) {
  const overlays = useTvShell((state) => state.overlays);
  const isScreenFree = useIsScreenFree();
  return overlays.map(({ id, content }, i) => {
    const isTop = i === overlays.length - 1;
    return (
      <Layer key={id} hidden={!isTop} isFront={isTop && isScreenFree}>
        {draw(content, pages)}
      </Layer>
    );
  });
}

function draw(content: OverlayEntry['content'], pages: Pages) {
  if (typeof content === 'function') return content();
  // TypeScript can't match a page's name with its props across the union, hence the cast to a
  // component of any props.
  const Page = pages[content.page] as ComponentType<object>;
  return <Page {...content.props} />;
}
