import { type Box, closest, firstOf, nearest } from './geometry';
import type { Direction, FocusGuideProps, FocusHandle, FocusViewProps } from './types';

export type GuideNode = {
  parent: GuideNode | null;
  props: FocusGuideProps;
  /** Nothing outside it takes the focus while it is there. */
  isModal: boolean;
};

export type TargetNode = {
  handle: FocusHandle;
  parent: GuideNode | null;
  props: FocusViewProps;
  /** Null while it is hidden, frozen or not drawn. */
  measure: () => Box | null;
};

export type FocusEngine = ReturnType<typeof createFocusEngine>;

/**
 * Knows what can take the focus and which one has it. It has no DOM of its own: boxes come from the
 * targets, `onChange` hears of each move to draw it, and `onAwait` of a target that is to get the focus
 * once it can be seen: then `settle` has to be called.
 */
export function createFocusEngine(
  onChange: (focused: TargetNode | null, former: TargetNode | null) => void = () => {},
  onAwait: (target: TargetNode) => void = () => {},
) {
  const targets = new Map<FocusHandle, TargetNode>();
  const guides = new Set<GuideNode>();
  /** Everything that had the focus, the latest last: the memory of all guides. */
  const history = new Set<TargetNode>();
  let focused: TargetNode | null = null;
  let focusedBox: Box | null = null;
  /** Asked for while it couldn't be seen. */
  let awaited: TargetNode | null = null;
  /** Requests made while a key is handled wait for its end; the last one counts. */
  let isHandlingKey = false;
  let requested: TargetNode | null = null;

  const isWithin = ({ parent }: { parent: GuideNode | null }, guide: GuideNode | null) => {
    if (!guide) return true;
    for (let node = parent; node; node = node.parent) if (node === guide) return true;
    return false;
  };

  const topModal = () => [...guides].findLast(({ isModal }) => isModal) ?? null;

  type Seen = { target: TargetNode; box: Box };

  /** What can take the focus in a guide. Measures each of its targets once, and no others. */
  const openTargets = (guide: GuideNode | null, except: GuideNode | null = null): Seen[] =>
    [...targets.values()].flatMap((target) => {
      if (target.props.focusable === false || !isWithin(target, guide)) return [];
      if (except && isWithin(target, except)) return [];
      const box = target.measure();
      return box ? [{ target, box }] : [];
    });

  const entryOf = (open: readonly Seen[]): TargetNode | null => {
    const remembered = [...history].findLast((target) => open.some((seen) => seen.target === target));
    const preferred = open.find(({ target }) => target.props.hasTVPreferredFocus)?.target;
    return remembered ?? preferred ?? firstOf(open)?.target ?? null;
  };

  const setFocus = (target: TargetNode, from: Direction | null) => {
    const former = focused;
    focusedBox = target.measure();
    awaited = null;
    if (target === former) return;
    focused = target;
    history.delete(target);
    history.add(target);
    onChange(target, former);
    if (former && targets.has(former.handle)) former.props.onBlur?.();
    target.props.onFocus?.(from);
  };

  /** The outermost guide with a memory that the arrow enters decides which of its targets gets the focus. */
  const afterEntering = (found: TargetNode, scope: GuideNode | null): TargetNode => {
    let entered: GuideNode | null = null;
    for (let node = found.parent; node && node !== scope; node = node.parent)
      if (node.props.autoFocus) entered = node;
    return (entered && entryOf(openTargets(entered))) ?? found;
  };

  const engine = {
    focused: () => focused,

    addTarget(target: TargetNode) {
      targets.set(target.handle, target);
    },

    removeTarget(target: TargetNode) {
      targets.delete(target.handle);
      history.delete(target);
      if (awaited === target) awaited = null;
    },

    addGuide: (guide: GuideNode) => void guides.add(guide),
    removeGuide: (guide: GuideNode) => void guides.delete(guide),

    /** Gives the focus to a target at once, or as soon as it can be seen. */
    request(target: TargetNode) {
      if (isHandlingKey) {
        requested = target;
        return;
      }
      if (!isWithin(target, topModal()) || target.props.focusable === false || !targets.has(target.handle))
        return;
      if (target.measure()) return setFocus(target, null);
      awaited = target;
      onAwait(target);
    },

    requestInto(guide: GuideNode) {
      const entry = entryOf(openTargets(guide));
      if (entry) engine.request(entry);
    },

    /** Mends the one rule: as long as anything can take the focus, one thing has it. */
    settle() {
      if (awaited?.measure()) return engine.request(awaited);
      const modal = topModal();
      const stays = focused && targets.has(focused.handle) && isWithin(focused, modal) && focused.measure();
      if (stays) return;
      let home = focused && isWithin(focused, modal) ? focused.parent : modal;
      while (home && !guides.has(home)) home = home.parent;
      const open = openTargets(home);
      const next =
        entryOf(open) ??
        (focusedBox && closest(focusedBox, openTargets(modal))?.target) ??
        entryOf(openTargets(modal));
      if (next) return setFocus(next, null);
      const former = focused;
      focused = null;
      if (former) onChange(null, former);
    },

    move(direction: Direction, repeat: boolean) {
      const from = focused;
      const fromBox = from?.measure();
      if (!from || !fromBox) return engine.settle();
      if (from.props.onMove?.(direction, repeat)) return;
      const aimedAt = targets.get(from.props[NEXT_FOCUS[direction]] ?? -1);
      if (aimedAt && aimedAt.props.focusable !== false && aimedAt.measure())
        return setFocus(aimedAt, direction);
      let searched: GuideNode | null = null;
      for (let guide = from.parent; ; guide = guide.parent) {
        const others = openTargets(guide, searched).filter(({ target }) => target !== from);
        const found = nearest(fromBox, others, direction);
        if (found) return setFocus(afterEntering(found.target, guide), direction);
        if (!guide || guide.isModal || guide.props[TRAP[direction]]) return;
        searched = guide;
      }
    },

    /** Runs what a key does; the focus requests made meanwhile apply when it is done. */
    duringKey(work: () => void) {
      isHandlingKey = true;
      try {
        work();
      } finally {
        isHandlingKey = false;
        const target = requested;
        requested = null;
        if (target) engine.request(target);
      }
    },
  };
  return engine;
}

const NEXT_FOCUS = {
  up: 'nextFocusUp',
  down: 'nextFocusDown',
  left: 'nextFocusLeft',
  right: 'nextFocusRight',
} as const;
const TRAP = {
  up: 'trapFocusUp',
  down: 'trapFocusDown',
  left: 'trapFocusLeft',
  right: 'trapFocusRight',
} as const;
