/*
 * Drives the focus engine without a DOM. `page` turns a picture made of letters into targets whose
 * boxes follow from their place in the text, groups them into guides and returns helpers that call
 * targets by their letter. A test then focuses letters, presses arrows, or hides and removes
 * targets, and reads back which letter has the focus. Hiding or removing moves nothing by itself
 * here: the tests call `settle` for that.
 */
import { expect, test, vi } from 'vitest';
import { createFocusEngine, type GuideNode, type TargetNode } from './focusEngine';
import type { Direction, FocusGuideProps, FocusViewProps } from './types';

/** A page drawn as text: each letter is a target, one cell wide. */
function page(
  picture: string,
  guides: Record<string, FocusGuideProps & { holds: string; in?: string; isModal?: boolean }> = {},
) {
  const engine = createFocusEngine();
  // An outer guide has to be listed before those inside it: `in` is looked up among the nodes made
  // so far, and a name not found gives no parent.
  const guideNodes = new Map<string, GuideNode>();
  for (const [name, { holds: _holds, in: outer, isModal = false, ...props }] of Object.entries(guides)) {
    // Only a `close` sets a modal's node apart from the others.
    const node = {
      parent: guideNodes.get(outer ?? '') ?? null,
      props,
      close: isModal ? () => {} : undefined,
    };
    guideNodes.set(name, node);
    // A modal is left out until the test adds it, which stands for its opening.
    if (!isModal) engine.addGuide(node);
  }
  const targets = new Map<string, TargetNode & { hidden?: boolean }>();
  const measured = vi.fn();
  picture.split('\n').forEach((line, y) => {
    [...line].forEach((name, x) => {
      if (name === ' ') return;
      // The last guide that holds a letter becomes its parent. With `abcd` in `outer` and `cd` in
      // `inner`, `c` belongs to `inner` and reaches `outer` through it.
      const guide = Object.keys(guides).findLast((key) => guides[key]!.holds.includes(name));
      const target: TargetNode & { hidden?: boolean } = {
        handle: name.charCodeAt(0),
        parent: guideNodes.get(guide ?? '') ?? null,
        props: {},
        measure: () => {
          measured(name);
          return target.hidden ? null : { left: 10 * x, top: 10 * y, right: 10 * x + 8, bottom: 10 * y + 8 };
        },
        mark: () => {},
      };
      targets.set(name, target);
      engine.addTarget(target);
    });
  });
  const nameOf = (target: TargetNode | null) => (target ? String.fromCharCode(target.handle) : null);
  const keys = { U: 'up', D: 'down', L: 'left', R: 'right' } as Record<string, Direction>;
  return {
    engine,
    guides: guideNodes,
    measured,
    at: (name: string) => targets.get(name)!,
    // Changes the props object in place, so the engine sees it at the next call, as after a
    // render.
    set: (name: string, props: Partial<FocusViewProps>) => Object.assign(targets.get(name)!.props, props),
    focus: (name: string) => engine.request(targets.get(name)!),
    focused: () => nameOf(engine.focused()),
    press(arrows: string) {
      for (const arrow of arrows) engine.move(keys[arrow]!, false);
      return nameOf(engine.focused());
    },
  };
}

const ROWS = `
abc
  d
efg`;

// The last case passes `b`, `c`, `d`, `g` and `f` on its way to `e`. In the second, `d` is in the
// very next line but two columns aside, so `e` wins two lines down.
test.each([
  { name: 'straight ahead', from: 'a', press: 'R', to: 'b' },
  { name: 'straight ahead before what is nearer aside', from: 'a', press: 'D', to: 'e' },
  { name: 'aside when nothing is straight ahead', from: 'd', press: 'L', to: 'b' },
  { name: 'nothing ahead', from: 'a', press: 'UL', to: 'a' },
  { name: 'around', from: 'a', press: 'RRDDLL', to: 'e' },
])('arrows: $name', ({ from, press, to }) => {
  const { focus, press: pressed } = page(ROWS);
  focus(from);
  expect(pressed(press)).toBe(to);
});

// Handles are the letters' character codes. Down from `a` would find `e` by geometry; naming
// itself keeps the focus where it is.
test('a named neighbour wins over geometry, and a target can name itself', () => {
  const { focus, set, press, at } = page(ROWS);
  set('a', { nextFocusRight: at('g').handle, nextFocusDown: at('a').handle });
  focus('a');
  expect(press('D')).toBe('a');
  expect(press('R')).toBe('g');
});

// `b` ends at 11 and `a` at 9, so `b` reaches 2 further down, yet it starts beside `a`. Both share
// a guide, which is searched before `c` outside it, so `b` must not count as lying below.
test('down doesn’t lead to a slightly taller neighbour in the same row', () => {
  const { focus, at, press } = page('ab\nc', { row: { holds: 'ab' } });
  at('a').measure = () => ({ left: -1, top: -1, right: 9, bottom: 9 }); // grown by its focus
  at('b').measure = () => ({ left: 10, top: 0, right: 18, bottom: 11 });
  focus('a');
  expect(press('D')).toBe('c');
});

// `onMove` returning true uses up the arrow, so both presses to the right stay on `a`; for down it
// returns false and the engine moves on.
test('a view that moves inside keeps the arrow until it lets it go', () => {
  const { focus, set, press } = page(ROWS);
  const onMove = vi.fn((direction: Direction) => direction === 'right');
  set('a', { onMove });
  focus('a');
  expect(press('RR')).toBe('a');
  expect(press('D')).toBe('e');
});

const TWO_GUIDES = `
ab
cd
xy`;

// `UULDD` from `y` goes over `d`, `b`, `a` and `c`, so the last step enters from above `x`. Only
// the memory of `autoFocus` turns that into `y`. In the last case `c` is nearer to `a`, but `x`
// shares its guide.
test.each<{ name: string; guides: Parameters<typeof page>[1]; from: string; press: string; to: string }>([
  {
    name: 'a guide with a memory gives back its last',
    guides: { g: { holds: 'xy', autoFocus: true } },
    from: 'y',
    press: 'UULDD',
    to: 'y',
  },
  {
    name: 'one without it takes what lies ahead',
    guides: { g: { holds: 'xy' } },
    from: 'y',
    press: 'UULDD',
    to: 'x',
  },
  {
    name: 'a trap holds although there is a target outside',
    guides: { g: { holds: 'cd', trapFocusDown: true } },
    from: 'c',
    press: 'D',
    to: 'c',
  },
  {
    name: 'a trap holds in its direction only',
    guides: { g: { holds: 'cd', trapFocusDown: true } },
    from: 'c',
    press: 'U',
    to: 'a',
  },
  {
    name: 'the trap of the outer guide holds for the inner',
    guides: { outer: { holds: 'abcd', trapFocusDown: true }, inner: { holds: 'cd', in: 'outer' } },
    from: 'c',
    press: 'DU',
    to: 'a',
  },
  { name: 'inside the guide first', guides: { g: { holds: 'ax' } }, from: 'a', press: 'D', to: 'x' },
])('guides: $name', ({ guides, from, press, to }) => {
  const { focus, press: pressed } = page(TWO_GUIDES, guides);
  focus(from);
  expect(pressed(press)).toBe(to);
});

// Letters in `before` are focused in turn, so `dc` leaves `d` as the guide's memory behind `c`.
// With `c` and `d` both hidden, the search starts from the box that `c` had last.
test.each([
  { name: 'its guide’s last', before: 'dc', hide: 'c', to: 'd' },
  { name: 'its guide’s preferred', before: 'c', hide: 'c', preferred: 'd', to: 'd' },
  { name: 'the nearest elsewhere when the guide is empty', before: 'c', hide: 'cd', to: 'a' },
])('when the focused target goes, the focus goes to $name', ({ before, hide, preferred, to }) => {
  const { engine, focus, focused, at, set } = page(TWO_GUIDES, { g: { holds: 'cd' } });
  if (preferred) set(preferred, { hasTVPreferredFocus: true });
  for (const name of before) focus(name);
  for (const name of hide) at(name).hidden = true;
  engine.settle();
  expect(focused()).toBe(to);
});

// The targets are gone while their guide is still registered, so the first `settle` leaves the
// focus on `x`. Once guide and targets are removed, the second goes back to `a`, focused before
// `x`.
test('a target that goes with its guide waits for it, and the focus goes back to where it was before', () => {
  const { engine, guides, at, focus, focused } = page(TWO_GUIDES, { box: { holds: 'xy' } });
  for (const name of 'ax') focus(name);
  for (const name of 'xy') Object.assign(at(name), { hidden: true, isGone: () => true });
  engine.settle();
  expect(focused()).toBe('x');
  engine.removeGuide(guides.get('box')!);
  for (const name of 'xy') engine.removeTarget(at(name));
  engine.settle();
  expect(focused()).toBe('a');
});

// Right leads to `b`; left then finds only `a`, which can't take the focus any more, so `b` keeps
// it.
test('a target switched off while focused keeps its place, but can’t be entered again', () => {
  const { engine, focus, focused, set, press } = page('ab');
  focus('a');
  set('a', { focusable: false });
  engine.settle();
  expect(focused()).toBe('a');
  expect(press('RL')).toBe('b');
});

// The request alone moves nothing while `x` is hidden. It is remembered, and the `settle` after
// `x` shows carries it out.
test('a hidden target gets the focus once it shows, unless another request came', () => {
  const { engine, focus, focused, at } = page(TWO_GUIDES);
  focus('a');
  at('x').hidden = true;
  focus('x');
  expect(focused()).toBe('a');
  at('x').hidden = false;
  engine.settle();
  expect(focused()).toBe('x');
});

// `meanwhile` is taken apart by letters: the first is what gets the focus while the guide is
// hidden, the second, if there is one, an arrow to press then.
test.each([
  { name: 'what shows meanwhile doesn’t end the wait', meanwhile: 'a', to: 'y' },
  { name: 'an arrow does', meanwhile: 'aR', to: 'b' },
])('a request into a hidden guide waits until it shows: $name', ({ meanwhile: [shown, key], to }) => {
  const { engine, guides, focus, focused, at, press } = page(TWO_GUIDES, { g: { holds: 'xy' } });
  focus('y');
  for (const name of 'abcdxy') at(name).hidden = true;
  // With everything hidden nothing can hold the focus, so the request that follows has no target
  // to go to yet.
  engine.settle();
  expect(focused()).toBe(null);
  engine.request(guides.get('g')!);
  for (const name of 'ab') at(name).hidden = false;
  engine.settle();
  expect(focused()).toBe(shown);
  if (key) press(key);
  for (const name of 'xy') at(name).hidden = false;
  engine.settle();
  expect(focused()).toBe(to);
});

// `d` can be seen again when `settle` runs, so the waiting request could be met; the open modal
// still comes first, and its first target gets the focus.
test('what is awaited below a modal doesn’t keep the focus from it', () => {
  const { engine, guides, at, focus, focused } = page(TWO_GUIDES, { modal: { holds: 'xy', isModal: true } });
  focus('a');
  at('d').hidden = true;
  focus('d');
  engine.addGuide(guides.get('modal')!);
  at('d').hidden = false;
  engine.settle();
  expect(focused()).toBe('x');
});

// Up from `x` would lead to `c`, outside the modal, so the focus stays. Guide and targets are
// removed together before `settle`, and the focus returns to `d`, not to `a`, whose request was
// refused.
test('a modal takes the focus, keeps requests from below out, and gives it back', () => {
  const { engine, guides, at, focus, focused, press } = page(TWO_GUIDES, {
    modal: { holds: 'xy', isModal: true },
  });
  focus('d');
  const modal = guides.get('modal')!;
  engine.addGuide(modal);
  engine.settle();
  expect(focused()).toBe('x');
  focus('a');
  expect(press('U')).toBe('x');
  engine.removeGuide(modal);
  for (const name of 'xy') engine.removeTarget(at(name));
  engine.settle();
  expect(focused()).toBe('d');
});

// Inside the callback `a` still has the focus, and its blur comes before the focus of `b`.
test('requests made while a key is handled apply when it is done', () => {
  const { engine, focus, focused, set } = page(TWO_GUIDES);
  const order: string[] = [];
  set('a', { onBlur: () => order.push('blur a') });
  set('b', { onFocus: () => order.push('focus b') });
  focus('a');
  engine.duringKey(() => {
    focus('b');
    order.push(`still ${focused()}`);
  });
  expect(order).toEqual(['still a', 'blur a', 'focus b']);
});

test('one move measures only the targets of the current guide', () => {
  const { focus, press, measured } = page('abcdef\nuvwxyz', {
    top: { holds: 'abcdef' },
    rest: { holds: 'uvwxyz' },
  });
  focus('a');
  // Focusing `a` has measured it already; only the move is to be counted.
  measured.mockClear();
  press('R');
  // A set, since the test is about which targets are measured, not how often.
  expect(new Set(measured.mock.calls.flat())).toEqual(new Set('abcdef'));
});
