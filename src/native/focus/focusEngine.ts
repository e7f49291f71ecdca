import { type Box, closest, firstOf, nearest } from './geometry';
import type { Direction, FocusGuideProps, FocusHandle, FocusViewProps } from './types';

export type GuideNode = {
  parent: GuideNode | null;
  props: FocusGuideProps;
  /** Only a modal has it: while that is there, nothing outside it takes the focus or hears a key. */
  close?: () => void;
};

export type TargetNode = {
  handle: FocusHandle;
  parent: GuideNode | null;
  props: FocusViewProps;
  /** Null while it is hidden, frozen or not drawn. */
  measure: () => Box | null;
  /** Its view has gone from the screen. What takes it out of here comes a moment later. */
  isGone?: () => boolean;
  /** A target taller than the screen is read to its end before an arrow leaves it. */
  scrollThrough?: (direction: Direction) => boolean;
  /** Shows whether it has the focus. */
  mark: (isFocused: boolean) => void;
};

export type FocusEngine = ReturnType<typeof createFocusEngine>;

/**
 * Knows what can take the focus and which one has it. `settle` has to be called whenever a target or a
 * guide comes or goes, and when something gets hidden or shows again.
 */
export function createFocusEngine() {
  const targets = new Map<FocusHandle, TargetNode>();
  const guides = new Set<GuideNode>();
  /** Everything that had the focus, the latest last: the memory of all guides. */
  const history = new Set<TargetNode>();
  let focused: TargetNode | null = null;
  let focusedBox: Box | null = null;
  /** Asked for while nothing of it could be seen. */
  let awaited: TargetNode | GuideNode | null = null;
  /** Requests made while a key is handled wait for its end; the last one counts. */
  let isHandlingKey = false;
  let requested: TargetNode | GuideNode | null = null;

  const isWithin = ({ parent }: { parent: GuideNode | null }, guide: GuideNode | null) => {
    if (!guide) return true;
    for (let node = parent; node; node = node.parent) if (node === guide) return true;
    return false;
  };

  const isCovered = ({ parent }: GuideNode) => {
    for (let node = parent; node; node = node.parent) if (node.props.isCovered) return true;
    return false;
  };

  /** The newest; of two that came at once the inner one, which registers first. */
  const topModal = (): GuideNode | null => {
    const modals = [...guides].filter((guide) => guide.close && !isCovered(guide));
    return (
      modals.findLast((modal) => !modals.some((other) => other !== modal && isWithin(other, modal))) ?? null
    );
  };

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
    const found = new Set(open.map(({ target }) => target));
    const remembered = [...history].findLast((target) => found.has(target));
    const preferred = open.find(({ target }) => target.props.hasTVPreferredFocus)?.target;
    return remembered ?? preferred ?? firstOf(open)?.target ?? null;
  };

  const setFocus = (target: TargetNode, from: Direction | null) => {
    const former = focused;
    focusedBox = target.measure();
    if (target === former) return;
    focused = target;
    history.delete(target);
    history.add(target);
    former?.mark(false);
    target.mark(true);
    if (former && targets.has(former.handle)) former.props.onBlur?.();
    target.props.onFocus?.(from);
    for (let guide = target.parent; guide; guide = guide.parent) guide.props.onFocusWithin?.();
  };

  /** As the user or a page wants it, which ends the wait for anything else. */
  const moveTo = (target: TargetNode, from: Direction | null) => {
    awaited = null;
    setFocus(target, from);
  };

  const isOpen = (target: TargetNode) =>
    targets.has(target.handle) && target.props.focusable !== false && target.measure() !== null;

  const rootOf = (node: { parent: GuideNode | null }): GuideNode | null => {
    let root = node.parent;
    while (root?.parent) root = root.parent;
    return root;
  };

  const reach = (wanted: TargetNode | GuideNode): TargetNode | null => {
    if ('handle' in wanted) return isOpen(wanted) ? wanted : null;
    return entryOf(openTargets(wanted));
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
    topModal,

    addTarget(target: TargetNode) {
      targets.set(target.handle, target);
    },

    removeTarget(target: TargetNode) {
      targets.delete(target.handle);
      history.delete(target);
      if (awaited === target) awaited = null;
    },

    addGuide: (guide: GuideNode) => void guides.add(guide),

    removeGuide(guide: GuideNode) {
      guides.delete(guide);
      if (awaited === guide) awaited = null;
    },

    /** Brings the focus to a target, or to where it was in a guide: at once, or when that can be seen. */
    request(wanted: TargetNode | GuideNode) {
      if (isHandlingKey) {
        requested = wanted;
        return;
      }
      if (!isWithin(wanted, topModal())) return;
      if ('handle' in wanted && wanted.props.focusable === false) return;
      const target = reach(wanted);
      if (target) moveTo(target, null);
      else awaited = wanted;
    },

    /** As something appears that would like the focus. Whoever has gone to another part of the screen stays. */
    prefer(target: TargetNode) {
      const isElsewhere = focused && isOpen(focused) && rootOf(focused) !== rootOf(target);
      if (!isElsewhere) engine.request(target);
    },

    /** Mends the one rule: as long as anything can take the focus, one thing has it. */
    settle() {
      // Until the guides around it are out as well, it isn't known whose turn it is. They call again.
      if (focused && targets.has(focused.handle) && focused.isGone?.()) return;
      const modal = topModal();
      const late = awaited && isWithin(awaited, modal) ? reach(awaited) : null;
      if (late) return moveTo(late, null);
      const stays = focused && targets.has(focused.handle) && isWithin(focused, modal) && focused.measure();
      if (stays) return;
      let home = focused && isWithin(focused, modal) ? focused.parent : modal;
      while (home && !guides.has(home)) home = home.parent;
      const next =
        entryOf(openTargets(home)) ??
        (focusedBox && closest(focusedBox, openTargets(modal))?.target) ??
        entryOf(openTargets(modal));
      if (next) return setFocus(next, null);
      focused?.mark(false);
      focused = null;
    },

    move(direction: Direction, repeat: boolean) {
      const from = focused;
      const fromBox = from?.measure();
      if (!from || !fromBox) return engine.settle();
      if (from.props.onMove?.(direction, repeat)) return;
      if (from.scrollThrough?.(direction)) return;
      const aimedAt = targets.get(from.props[NEXT_FOCUS[direction]] ?? -1);
      if (aimedAt && isOpen(aimedAt)) return moveTo(aimedAt, direction);
      let searched: GuideNode | null = null;
      for (let guide = from.parent; ; guide = guide.parent) {
        const others = openTargets(guide, searched).filter(({ target }) => target !== from);
        const found = nearest(fromBox, others, direction);
        if (found) return moveTo(afterEntering(found.target, guide), direction);
        // A key that is held runs through a pane, but not out of it.
        const isHeldIn = repeat && guide?.props.autoFocus;
        if (!guide || guide.close || guide.props[TRAP[direction]] || isHeldIn) return;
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
        const wanted = requested;
        requested = null;
        if (wanted) engine.request(wanted);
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
