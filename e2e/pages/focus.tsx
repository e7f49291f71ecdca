/*
 * Draws one small scene, chosen by "scene" in the address, for tests that move the focus and press
 * keys. What happens goes as short texts into one log that all scenes share, and a test reads it
 * in the order it came. Some scenes take digits as commands that change what is drawn, so that a
 * test can alter the scene at a moment of its choice.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { ScrollView, Text, View } from 'react-native';
import { useHardwareBack } from '@/native/back';
import { Freeze } from '@/native/Freeze';
import { TextField } from '@/native/focus/TextField';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import type { FocusGuideRef, FocusHandle, FocusViewRef } from '@/native/focus/types';
import { asTarget, FocusList } from '@/native/list/FocusList';
import { Modal } from '@/native/Modal';
import { useRemoteEvents, useTvRemoteKeys } from '@/native/remote';
import { FocusPressable } from '@/tv/ui/FocusPressable';

/** What happened, for the tests to read. */
const log: string[] = [];
// Reading empties the log in place: two presses give "press:a press:b" once, and the next reading
// holds only what came after.
Object.assign(globalThis, { takeLog: () => log.splice(0).join(' ') });
const note = (text: string) => void log.push(text);

const row = { flexDirection: 'row', gap: 12, padding: 12 } as const;

type KeyProps = Partial<Parameters<typeof FocusPressable>[0]> & { name: string };

/**
 * The given props come last and so replace the defaults. A key with an onPress of its own notes no
 * press unless that function does it.
 */
const Key = ({ name, ...props }: KeyProps) => (
  <FocusPressable testID={name} onPress={() => note(`press:${name}`)} {...props}>
    {({ focused }) => (
      <View style={{ padding: 12, backgroundColor: focused ? '#fff' : '#333', borderRadius: 10 }}>
        <Text style={{ color: focused ? '#111' : '#fff' }}>{name}</Text>
      </View>
    )}
  </FocusPressable>
);

/**
 * The names also serve as React's keys, so they must differ within one call.
 */
const Keys = ({ names }: { names: string }) => names.split(' ').map((name) => <Key key={name} name={name} />);

/**
 * items('r', 3) gives the ids r0, r1 and r2.
 */
const items = (prefix: string, count: number) =>
  Array.from({ length: count }, (_, i) => ({ id: `${prefix}${i}` }));

/**
 * The dot puts the focus into the text too, so that "r1 ●" can be read without looking at colours.
 */
const drawItem = ({ id }: { id: string }, focused: boolean) => (
  <View
    testID={id}
    style={{ flex: 1, margin: 3, borderRadius: 8, backgroundColor: focused ? '#fff' : '#333' }}
  >
    <Text style={{ color: focused ? '#111' : '#fff', padding: 8 }}>
      {id}
      {focused ? ' ●' : ''}
    </Text>
  </View>
);

/**
 * Target 0 is the row itself and target 1 its bell, which drawDayRow marks with asTarget(1). The
 * two must agree.
 */
const withBell = (id: string) => ({ id, isHeading: false, targets: 2 });

/**
 * With target 0 the dot follows the name; with target 1 the bell turns from ◇ to ◆. A heading gets
 * no bell, just as its item names no number of targets.
 */
const drawDayRow = (
  { id, isHeading }: { id: string; isHeading: boolean },
  focused: boolean,
  target: number,
) => (
  <View style={row}>
    <Text
      style={{ color: isHeading ? '#888' : '#fff' }}
    >{`${id}${focused && target === 0 ? ' ●' : ''}`}</Text>
    {!isHeading && (
      <View {...asTarget(1)} testID={`bell-${id}`}>
        <Text style={{ color: '#fff' }}>{focused && target === 1 ? '◆' : '◇'}</Text>
      </View>
    )}
  </View>
);

/**
 * Written outside the scene, so that the hook gets the same array at every drawing.
 */
const HELD = ['left'] as const;

/**
 * The prefix tells what the message hears from what the page beneath it notes.
 */
const MessageBox = () => {
  useRemoteEvents(({ type }) => note(`message:${type}`));
  return <Keys names="yes no" />;
};

/**
 * Draws nothing; it is a component so that one handler for Back comes and goes with each thing
 * opened.
 */
function Opened({ onBack }: { onBack: () => void }) {
  useHardwareBack(() => {
    onBack();
    return true;
  });
  return null;
}

const scenes: Record<string, () => ReactNode> = {
  // The last row is a plain view below a guide that traps Down. It gives that key somewhere to go,
  // so a trap that fails shows itself when g or h gets the focus.
  guides: () => (
    <View>
      <TVFocusGuideView autoFocus style={row}>
        <Keys names="a b c" />
      </TVFocusGuideView>
      <TVFocusGuideView autoFocus trapFocusDown style={row}>
        <Keys names="d e f" />
      </TVFocusGuideView>
      <View style={row}>
        <Keys names="g h" />
      </View>
    </View>
  ),

  /** The digits hide the row, take a target away, freeze the row, ask for the focus, and hide everything. */
  leaving: () => {
    // One value holds the whole state, so no two changes are in force together: 1 after 3 hides
    // the row and thaws it at once, and 0 brings everything back.
    const [state, setState] = useState('shown');
    const inner = useRef<FocusViewRef>(null);
    useRemoteEvents(({ type }) => {
      if (type === '1') setState('hidden');
      if (type === '2') setState('gone');
      if (type === '3') setState('frozen');
      // After 2 has taken d away the ref is empty, and this does nothing.
      if (type === '4') inner.current?.focus();
      if (type === '5') setState('empty');
      if (type === '0') setState('shown');
    });
    // When the comparison fails the style is false, which React Native passes over.
    return (
      <View style={state === 'empty' && { display: 'none' }}>
        <View style={row}>
          <Keys names="a b" />
        </View>
        <Freeze freeze={state === 'frozen'}>
          <TVFocusGuideView autoFocus style={[row, state === 'hidden' && { display: 'none' }]}>
            <Key name="c" />
            {state !== 'gone' && <Key name="d" ref={inner} />}
            <Key name="e" autoFocus />
          </TVFocusGuideView>
        </Freeze>
      </View>
    );
  },

  keys: () => {
    const [menu, setMenu] = useState(false);
    const first = useRef<FocusViewRef>(null);
    // An event with an action is noted as type:action, any other by its type alone.
    useRemoteEvents((event) =>
      note('eventKeyAction' in event ? `${event.type}:${event.eventKeyAction}` : event.type),
    );
    // These keys go into the same log, so the order between the two hooks can be read as well.
    useTvRemoteKeys(note);
    useEffect(() => {
      // The key called first exists only after the menu has been drawn, so the focus is asked for
      // in an effect and not in the press itself.
      if (menu) first.current?.focus();
    }, [menu]);
    return (
      <View style={row}>
        <Key name="open" autoFocus onPress={() => setMenu(true)} />
        {menu && <Key name="first" ref={first} />}
        <Key name="long" onLongPress={() => note('long:long')} />
        <Key name="off" disabled />
        <Key name="last" />
      </View>
    );
  },

  back: () => {
    const [modal, setModal] = useState(false);
    const [preferred, setPreferred] = useState(false);
    // Each handler notes its name before it answers whether it has used Back, so the log shows who
    // was asked and in what order.
    const noteBack = (name: string, uses: boolean) => {
      note(`back:${name}`);
      return uses;
    };
    useHardwareBack(() => noteBack('page', true));
    // This one answers false, which leaves Back to another handler; the page above answers true.
    useHardwareBack(() => noteBack('panel', false));
    return (
      <View style={row}>
        <Key
          name="open"
          onPress={() => {
            setModal(true);
            // The key beneath begins to want the focus 50 ms after the press, when the dialog has
            // been asked for. This tries whether such a wish can take the focus out of the dialog.
            setTimeout(() => setPreferred(true), 50);
          }}
        />
        <Key name="eager" autoFocus={preferred} />
        <TextField
          placeholder="name"
          testID="field"
          inputStyle={{ width: 120, height: 40, color: '#fff', backgroundColor: '#333' }}
        />
        <Key name="after" />
        {modal && (
          <Modal slides scrim="rgba(0,0,0,0.6)" onRequestClose={() => setModal(false)}>
            <View style={[row, { marginTop: 'auto', backgroundColor: '#222' }]}>
              <Keys names="yes no" />
            </View>
          </Modal>
        )}
      </View>
    );
  },

  /** A page that hears all keys, and a message that comes while Left is held. */
  message: () => {
    const [isOpen, setOpen] = useState(false);
    useRemoteEvents((event) => {
      note('eventKeyAction' in event ? `${event.type}:${event.eventKeyAction}` : event.type);
      // Every action of longLeft is noted, but only this one opens the message. The note is made
      // first, so it stands in the log before anything the message hears.
      if (event.type === 'longLeft' && event.eventKeyAction === 0) setOpen(true);
    }, HELD);
    useTvRemoteKeys(note);
    return (
      <View style={row}>
        <Keys names="a b" />
        {isOpen && (
          <Modal onRequestClose={() => setOpen(false)}>
            <MessageBox />
          </Modal>
        )}
      </View>
    );
  },

  /** Neighbours by name, and controls that change while they have the focus. */
  aims: () => {
    // A handle is known only once its key is mounted. Keeping it in state draws the scene again,
    // and only then does a get its neighbours; until then both are null.
    const [last, setLast] = useState<FocusHandle | null>(null);
    // Key a is named as its own left neighbour, so Left pressed there aims at a itself.
    const [own, setOwn] = useState<FocusHandle | null>(null);
    const [isBusy, setBusy] = useState(false);
    // Pressing a hands the preference to b in a single drawing, while a still has the focus.
    const [preferred, setPreferred] = useState('a');
    return (
      <View style={row}>
        <Key
          name="a"
          autoFocus={preferred === 'a'}
          onHostHandle={setOwn}
          nextFocusRight={last}
          nextFocusLeft={own}
          onPress={() => setPreferred('b')}
        />
        <Key name="b" autoFocus={preferred === 'b'} />
        <Key
          name="busy"
          disabled={isBusy}
          onPress={() => {
            // This function replaces the one that Key would supply, so the press has to be noted
            // here. The key then disables itself while it has the focus.
            note('press:busy');
            setBusy(true);
          }}
        />
        <Key name="last" onHostHandle={setLast} />
      </View>
    );
  },

  /** As on a phone: each tap opens one thing more, and Back or a tap closes it. */
  opening: () => {
    // The count is also the number of handlers for Back. With three open their indexes are 0, 1
    // and 2; the newest sets the count to 2, which removes itself and leaves the others.
    const [count, setCount] = useState(0);
    return (
      <View style={row}>
        <Key name="open" onPress={() => setCount(count + 1)} />
        <Key name="close" onPress={() => setCount(count - 1)} />
        <Text testID="count" style={{ color: '#fff' }}>
          {count}
        </Text>
        {Array.from({ length: count }, (_, i) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: the newest is the last
          <Opened key={i} onBack={() => setCount(i)} />
        ))}
      </View>
    );
  },

  /** A page, and what opens over it, each frozen while something lies over it. */
  layers: () => {
    const [isOpen, setOpen] = useState(false);
    const page = useRef<FocusGuideRef>(null);
    // The handler stays while nothing is open, and then too it answers that Back was used.
    useHardwareBack(() => {
      setOpen(false);
      return true;
    });
    useEffect(() => {
      // The effect runs after the drawing that thaws the page, so its keys can take the focus
      // again. As nothing is open at first, it also runs once at the start.
      if (!isOpen) page.current?.requestTVFocus();
    }, [isOpen]);
    return (
      <View>
        <Key name="aside" />
        <TVFocusGuideView ref={page} autoFocus>
          <Freeze freeze={isOpen}>
            <View style={row}>
              <Keys names="a b" />
              <Key name="open" onPress={() => setOpen(true)} />
            </View>
          </Freeze>
        </TVFocusGuideView>
        {isOpen && (
          <TVFocusGuideView trapFocusUp trapFocusDown trapFocusLeft trapFocusRight style={row}>
            <Key name="x" autoFocus />
            <Key name="y" />
          </TVFocusGuideView>
        )}
      </View>
    );
  },

  /** Ten rows, each a guide of twenty. */
  crowd: () =>
    items('row', 10).map(({ id }) => (
      <TVFocusGuideView key={id} style={{ flexDirection: 'row' }}>
        {items(`${id}-`, 20).map(({ id: name }) => (
          <FocusPressable key={name} testID={name}>
            <View style={{ width: 40, height: 40, backgroundColor: '#333' }} />
          </FocusPressable>
        ))}
      </TVFocusGuideView>
    )),

  // The padding alone makes a key 24 high, so twenty need at least 480 in a window of 200, and the
  // later ones can be seen only by scrolling.
  scroll: () => (
    <ScrollView style={{ height: 200 }}>
      {items('s', 20).map(({ id }) => (
        <Key key={id} name={id} />
      ))}
    </ScrollView>
  ),

  /** Days with their entries, each with a bell; 1 puts an entry before the others, 2 takes the second away. */
  days: () => {
    // Headings and entries lie in one flat array: today, a, b, tomorrow, c, d.
    const [rows, setRows] = useState(() => [
      { id: 'today', isHeading: true },
      ...['a', 'b'].map(withBell),
      { id: 'tomorrow', isHeading: true },
      ...['c', 'd'].map(withBell),
    ]);
    useRemoteEvents(({ type }) => {
      // The heading is taken off and put back in front, so the new entry comes under it: today,
      // new, a, b and so on.
      if (type === '1') setRows(([day, ...others]) => [day!, withBell('new'), ...others]);
      // The entry is found by its id and not by its place, so this still takes b away after 1 has
      // moved it down.
      if (type === '2') setRows((former) => former.filter(({ id }) => id !== 'b'));
    });
    // The notes name the row and the target: "focus:a.0" is the row a, "focus:a.1" its bell.
    return (
      <FocusList
        items={rows}
        lineSize={40}
        drawItem={drawDayRow}
        onItemFocus={({ id, target }) => note(`focus:${id}.${target}`)}
        onItemSelect={({ id, target }) => note(`select:${id}.${target}`)}
        onNeedMore={() => note('more')}
        onExitRight={() => note('exit:right')}
        style={{ flex: 1 }}
      />
    );
  },

  lists: () => {
    // Both lists draw from these rows, the rail only from the first twelve, so one digit changes
    // the two at once.
    const [rows, setRows] = useState(() => items('r', 50_000));
    // What is wanted is kept apart from the rows, so a test can ask for a row and bring it in by
    // separate keys.
    const [wanted, setWanted] = useState<{ startId?: string; focusNonce: number }>({ focusNonce: 0 });
    const [covered, setCovered] = useState(false);
    useRemoteEvents(({ type }) => {
      // Every row moves down by one, and the rail, still twelve long, loses r11 at its end.
      if (type === '1') setRows((former) => [{ id: 'new' }, ...former]);
      if (type === '2') setRows((former) => former.filter(({ id }) => id !== 'r1'));
      // Pressed before 4, this asks for a row that isn't there yet. Each wish has a number of its
      // own, so the list is handed a changed one.
      if (type === '3') setWanted({ focusNonce: 3, startId: 'late' });
      // The first nine rows keep their places 0 to 8, and the late one comes in at 9.
      if (type === '4') setRows((former) => [...former.slice(0, 9), { id: 'late' }, ...former.slice(9)]);
      if (type === '5') setCovered((former) => !former);
      // At 40 a row, r49000 begins 1,960,000 down in the unchanged list, far from anything drawn
      // at the start.
      if (type === '6') setWanted({ focusNonce: 6, startId: 'r49000' });
      // Forty rows of 40 come in above, so what was in view lies 1,600 further down.
      if (type === '7') setRows((former) => [...items('s', 40), ...former]);
    });
    return (
      <View style={{ flex: 1 }}>
        <View style={row}>
          <Keys names="top" />
        </View>
        <FocusList
          horizontal
          hasTVPreferredFocus
          testID="rail"
          items={rows.slice(0, 12)}
          lineSize={184}
          inset={24}
          drawItem={drawItem}
          onItemFocus={({ id }) => note(`focus:${id}`)}
          onItemSelect={({ id }) => note(`select:${id}`)}
          onExitLeft={() => note('exit:left')}
          style={{ height: 104 }}
        />
        <FocusList
          testID="rows"
          items={rows}
          lineSize={40}
          covered={covered}
          {...wanted}
          drawItem={drawItem}
          onItemFocus={({ id }) => note(`focus:${id}`)}
          style={{ flex: 1 }}
        />
      </View>
    );
  },
};

/**
 * Without a scene the guides are drawn; an unknown name gives undefined, which React can't draw.
 */
const Scene = scenes[new URLSearchParams(location.search).get('scene') ?? 'guides']!;
// The scene is drawn as a component and not called as a function, since many of them use hooks.
createRoot(document.getElementById('root')!).render(<Scene />);
