/*
 * Draws the phone's root and decides what may be seen at which time. Nothing shows until the
 * active playlist is read and the state of the first run is known; then comes either the first run
 * or the stack of pages with its overlays. The page tables are turned into screens once, when the
 * module loads, and the tabs are themselves one screen of that stack.
 */
import { type ComponentType, type ReactElement, useEffect, useState } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { hydrateActivePlaylist } from '@/app/activePlaylist';
import { navigationRef } from '@/app/navigation';
import { tvLink } from '@/data/account/tvLink';
import { useFirstRun } from '@/data/firstRun/useFirstRun';
import { mendOnReturn } from '@/data/mendOnReturn';
import { followKeyboard } from '@/native/keyboard';
import { createPages } from '@/native/pages/createPages';
import { createTabPages } from '@/native/pages/createTabPages';
import { setStage } from '@/playback/launch';
import { FirstPage } from './account/FirstPage';
import { FirstRun } from './firstRun/FirstRun';
import { PAGES, TAB_PAGES } from './pages';
import { MiniPlayer } from './player/MiniPlayer';
import { openPlayer } from './player/shownPlayer';
import { AdultPinSheet } from './shell/AdultPinSheet';
import { asScreen } from './shell/asScreen';
import { BesideNotch } from './shell/BesideNotch';
import { ErrorBoundary } from './shell/ErrorBoundary';
import { Message } from './shell/Message';
import { ReminderCard } from './shell/ReminderCard';
import type { RootStackParams, TabParams } from './shell/routes';
import { TabBar } from './shell/TabBar';

// Done on loading the module, before anything is drawn. `place` looks up the route at each call,
// so it follows the navigation.
setStage({
  place: () => navigationRef.getCurrentRoute()?.key,
  play: openPlayer,
});

/** The phone's interface: the tabs, the pages that open over them, and what lies over all. */
export function MobileRoot() {
  // Turns true once and stays so.
  const [isReady, setReady] = useState(false);
  useEffect(() => void hydrateActivePlaylist().then(() => setReady(true)), []); // or lists would load twice
  // The function itself is the effect, so what it returns is what React runs on unmounting. The
  // same holds for the keyboard below.
  useEffect(mendOnReturn, []);
  useEffect(followKeyboard, []);
  const firstRun = useFirstRun('tesk.onboarding.done.v1');
  // `FirstPage` isn't mounted yet either, so it can't navigate before the stack is there.
  if (!isReady || firstRun.state === 'unknown') return null;
  // Who comes with a television's link skips the first run and gets straight to the pages.
  if (firstRun.state === 'runs' && !tvLink) return <FirstRun onEnd={firstRun.end} />;
  return (
    <SafeAreaProvider>
      <Stack.Navigator screenLayout={layPage}>
        <Stack.Screen name="Tabs" component={Tabs} />
        {SCREENS.map(({ name, Screen }) => (
          <Stack.Screen key={name} name={name} component={Screen} options={{ fades: name === 'Player' }} />
        ))}
      </Stack.Navigator>
      <MiniPlayer />
      <FirstPage />
      <AdultPinSheet />
      <Message />
      <ReminderCard />
    </SafeAreaProvider>
  );
}

/**
 * Declared below its use, which works because `MobileRoot` reads it only when drawing.
 */
const Stack = createPages<RootStackParams>();

/** Only the player's picture fills the screen from edge to edge. */
const layPage = ({ route, children }: { route: { name: string }; children: ReactElement }) =>
  route.name === 'Player' ? children : <BesideNotch>{children}</BesideNotch>;

const Tab = createTabPages<TabParams>();

/**
 * `Object.keys` gives plain strings; the cast keeps the exact names, which the screens' types
 * need.
 */
const namesIn = <Name extends string>(pages: { [name in Name]: unknown }) => Object.keys(pages) as Name[];

/**
 * Made once and not while drawing: a new component each time would make React mount the page anew
 * and lose its state.
 */
const SCREENS = namesIn(PAGES).map((name) => ({
  name,
  Screen: asScreen(PAGES[name] as ComponentType<never>),
}));

/** There is nothing to go back to: a fault leaves the other tabs. */
const layTab = ({ children }: { children: ReactElement }) => <ErrorBoundary>{children}</ErrorBoundary>;

/**
 * The tabs are registered in the order of the keys in `TAB_PAGES`. Each page gets its own boundary
 * from `layTab`.
 */
const Tabs = () => (
  <Tab.Navigator screenLayout={layTab} drawBar={(bar) => <TabBar {...bar} />}>
    {namesIn(TAB_PAGES).map((name) => (
      <Tab.Screen key={name} name={name} component={TAB_PAGES[name]} />
    ))}
  </Tab.Navigator>
);
