import { Layer } from './Layer';
import { closeOverlay, useIsScreenFree, useTvShell } from './shell';

/** What was opened over the pages, each with its place kept until it is on top again. */
export function OverlayHost() {
  const overlays = useTvShell((state) => state.overlays);
  const isScreenFree = useIsScreenFree();
  return overlays.map(({ id, render }, i) => {
    const isTop = i === overlays.length - 1;
    return (
      <Layer key={id} hidden={!isTop} isFront={isTop && isScreenFree} keepsFocus>
        {render(closeOverlay)}
      </Layer>
    );
  });
}
