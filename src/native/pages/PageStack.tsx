import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ClosedByBack } from '../back';
import { Freeze } from '../Freeze';
import { animation, transition } from '../motion';

export type Page = {
  key: string;
  /** Comes up where it is, in place of sliding in from the side. */
  fades: boolean;
  draw: () => ReactNode;
};

const MOVE_MS = 250;
const EASING = 'cubic-bezier(0.2, 0.8, 0.2, 1)';

/**
 * The last page lies on top. One that was taken away stays until it is out of sight, and one that comes is deaf until
 * it is there: the second of two quick taps was meant for what opened it.
 */
export function PageStack({ pages, onBack }: { pages: readonly Page[]; onBack: () => void }) {
  const [former, setFormer] = useState(pages);
  const [leaving, setLeaving] = useState<Page | null>(null);
  const [coming, setComing] = useState<Page | null>(null);
  const top = pages.at(-1)!;
  if (pages !== former) {
    const before = former.at(-1)!;
    setFormer(pages);
    if (!isIn(pages, before)) setLeaving(before);
    if (!isIn(former, top)) setComing(top);
  }
  useEffect(() => {
    if (!coming) return;
    const there = setTimeout(() => setComing(null), MOVE_MS);
    return () => clearTimeout(there);
  }, [coming]);
  useEffect(() => {
    if (!leaving) return;
    const gone = setTimeout(() => setLeaving(null), MOVE_MS);
    return () => clearTimeout(gone);
  }, [leaving]);
  const drawn = leaving && !isIn(pages, leaving) ? [...pages, leaving] : pages;
  return (
    <View style={styles.stack}>
      {drawn.map((page, i) => {
        const [enter, leave] = page.fades
          ? [styles.fadeIn, styles.fadeOut]
          : [styles.slideIn, styles.slideOut];
        return (
          <View
            key={page.key}
            style={[
              styles.page,
              i > 0 && enter,
              i >= pages.length && leave,
              (page.key !== top.key || page.key === coming?.key) && styles.deaf,
            ]}
          >
            {i > 0 && i < pages.length && <ClosedByBack close={onBack} />}
            <PageContent isCovered={i < pages.length - 1} draw={page.draw} />
          </View>
        );
      })}
    </View>
  );
}

const isIn = (pages: readonly Page[], { key }: Page) => pages.some((page) => page.key === key);

/** Frozen once the page above has come to rest. */
function PageContent({ isCovered, draw }: { isCovered: boolean; draw: () => ReactNode }) {
  const [isHidden, setHidden] = useState(false);
  if (isHidden && !isCovered) setHidden(false);
  useEffect(() => {
    if (!isCovered) return;
    const hidden = setTimeout(() => setHidden(true), MOVE_MS);
    return () => clearTimeout(hidden);
  }, [isCovered]);
  return <Freeze freeze={isHidden}>{draw()}</Freeze>;
}

const styles = StyleSheet.create({
  stack: { flex: 1, overflow: 'hidden' },
  page: { position: 'absolute', top: 0, left: 0, width: '100%', height: '100%' },
  slideIn: {
    ...animation({ from: { transform: 'translateX(100%)' } }, MOVE_MS, { easing: EASING }),
    ...transition('transform', MOVE_MS, EASING),
  },
  slideOut: { transform: [{ translateX: '100%' }] },
  fadeIn: { ...animation({ from: { opacity: 0 } }, MOVE_MS), ...transition('opacity', MOVE_MS) },
  fadeOut: { opacity: 0 },
  /** Only the page on top is touched, also while another one still shows. */
  deaf: { pointerEvents: 'none' },
});
