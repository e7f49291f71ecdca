import { type ReactNode, useEffect, useRef, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { ScrollView, Text, View } from 'react-native';
import { onHardwareBack } from '@/native/back';
import { Freeze } from '@/native/Freeze';
import { TextField } from '@/native/focus/TextField';
import { TVFocusGuideView } from '@/native/focus/TVFocusGuideView';
import type { FocusViewRef } from '@/native/focus/types';
import { FocusList } from '@/native/list/FocusList';
import { Modal } from '@/native/Modal';
import { onRemoteEvent, useTvRemoteKeys } from '@/native/remote';
import { FocusPressable } from '@/tv/ui/FocusPressable';

/** What happened, for the tests to read. */
const log: string[] = [];
Object.assign(globalThis, { takeLog: () => log.splice(0).join(' ') });
const note = (text: string) => void log.push(text);

const row = { flexDirection: 'row', gap: 12, padding: 12 } as const;

type KeyProps = Partial<Parameters<typeof FocusPressable>[0]> & { name: string };

const Key = ({ name, ...props }: KeyProps) => (
  <FocusPressable testID={name} onPress={() => note(`press:${name}`)} {...props}>
    {({ focused }) => (
      <View style={{ padding: 12, backgroundColor: focused ? '#fff' : '#333', borderRadius: 10 }}>
        <Text style={{ color: focused ? '#111' : '#fff' }}>{name}</Text>
      </View>
    )}
  </FocusPressable>
);

const Keys = ({ names }: { names: string }) => names.split(' ').map((name) => <Key key={name} name={name} />);

const items = (prefix: string, count: number) =>
  Array.from({ length: count }, (_, i) => ({ id: `${prefix}${i}` }));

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

const scenes: Record<string, () => ReactNode> = {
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

  /** "off" hides the row, "gone" takes it away, "frozen" freezes it. */
  leaving: () => {
    const [state, setState] = useState('shown');
    const inner = useRef<FocusViewRef>(null);
    useEffect(
      () =>
        onRemoteEvent(({ type }) => {
          if (type === '1') setState('hidden');
          if (type === '2') setState('gone');
          if (type === '3') setState('frozen');
          if (type === '4') inner.current?.focus();
          if (type === '0') setState('shown');
        }),
      [],
    );
    return (
      <View>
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
    useEffect(
      () =>
        onRemoteEvent((event) =>
          note('eventKeyAction' in event ? `${event.type}:${event.eventKeyAction}` : event.type),
        ),
      [],
    );
    useTvRemoteKeys(note);
    useEffect(() => {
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
    const listen = (name: string, uses: boolean) =>
      onHardwareBack(() => {
        note(`back:${name}`);
        return uses;
      });
    useEffect(() => {
      const releases = [listen('page', true), listen('panel', false)];
      return () => {
        for (const release of releases) release();
      };
    });
    return (
      <View style={row}>
        <Key
          name="open"
          onPress={() => {
            setModal(true);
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
          <Modal onRequestClose={() => setModal(false)}>
            <View style={[row, { margin: 100, backgroundColor: '#222' }]}>
              <Keys names="yes no" />
            </View>
          </Modal>
        )}
      </View>
    );
  },

  scroll: () => (
    <ScrollView style={{ height: 200 }}>
      {items('s', 20).map(({ id }) => (
        <Key key={id} name={id} />
      ))}
    </ScrollView>
  ),

  lists: () => {
    const [rows, setRows] = useState(() => items('r', 50_000));
    const [nonce, setNonce] = useState<{ value: number; targetId?: string }>({ value: 0 });
    const [covered, setCovered] = useState(false);
    useEffect(
      () =>
        onRemoteEvent(({ type }) => {
          if (type === '1') setRows((former) => [{ id: 'new' }, ...former]);
          if (type === '2') setRows((former) => former.filter(({ id }) => id !== 'r1'));
          if (type === '3') setNonce({ value: 3, targetId: 'late' });
          if (type === '4') setRows((former) => [...former.slice(0, 9), { id: 'late' }, ...former.slice(9)]);
          if (type === '5') setCovered((former) => !former);
          if (type === '6') setNonce({ value: 6, targetId: 'r49000' });
        }),
      [],
    );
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
          focusNonce={nonce}
          drawItem={drawItem}
          onItemFocus={({ id }) => note(`focus:${id}`)}
          style={{ flex: 1 }}
        />
      </View>
    );
  },
};

const Scene = scenes[new URLSearchParams(location.search).get('scene') ?? 'guides']!;
createRoot(document.getElementById('root')!).render(<Scene />);
