/*
 * Puts the phone's interface together. Loading the module registers the stage for playback and
 * builds the screens; the root component then restores the active playlist, settles whether the
 * first run is due, and only after that mounts the navigation. The mini player, sheets and
 * messages are its siblings, so they outlast a change of page.
 */
import { type ComponentType, useEffect, useState } from 'react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { hydrateActivePlaylist } from '@/app/activePlaylist';
import { navigationRef } from '@/app/navigation';
import { tvLink } from '@/data/account/tvLink';
import { useFirstRun } from '@/data/firstRun/useFirstRun';
import { mendOnReturn } from '@/data/mendOnReturn';
import { followKeyboard } from '@/native/keyboard';
import { createPages } from '@/native/pages/createPages';
import { createTabPages } from '@/native/pages/createTabPages';
import { FirstPage } from '@/phone/account/FirstPage';
import { FirstRun } from '@/phone/firstRun/FirstRun';
import { PAGES, TAB_PAGES } from '@/phone/pages';
import { MiniPlayer } from '@/phone/player/MiniPlayer';
import { openPlayer } from '@/phone/player/shownPlayer';
import { setStage } from '@/playback/launch';
import { AdultPinSheet } from './AdultPinSheet';
import { asScreen } from './asScreen';
import { Message } from './Message';
import { ReminderCard } from './ReminderCard';
import type { RootStackParams, TabParams } from './routes';
import { TabBar } from './TabBar';

setStage({
  // A function, so that the route is looked up when it is asked for; at this point there is no
  // navigation yet, and without a current route the answer is undefined.
  place: () => navigationRef.getCurrentRoute()?.key,
  play: openPlayer,
});

/** The phone's interface: the tabs, the pages that open over them, and what lies over all. */
export function MobileRoot() {
  const [isReady, setReady] = useState(false);
  useEffect(() => void hydrateActivePlaylist().then(() => setReady(true)), []); // or lists would load twice
  useEffect(mendOnReturn, []);
  useEffect(followKeyboard, []);
  const firstRun = useFirstRun('tesk.onboarding.done.v1');
  // Nothing is drawn until both answers are in, else the tabs could flash up before the first run.
  // The hooks stand above, since they must run in each render.
  if (!isReady || firstRun.state === 'unknown') return null;
  // With a tvLink the first run is passed over, even if it is still due.
  if (firstRun.state === 'runs' && !tvLink) return <FirstRun onEnd={firstRun.end} />;
  return (
    <SafeAreaProvider>
      <Stack.Navigator>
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

const Stack = createPages<RootStackParams>();
const Tab = createTabPages<TabParams>();

/**
 * Object.keys is typed as string[]; the cast gives the page names back to the type checker.
 */
const namesIn = <Name extends string>(pages: { [name in Name]: unknown }) => Object.keys(pages) as Name[];

/**
 * Built once, outside the components: asScreen returns a new component type with each call, and in
 * a render that would remount the open pages and lose their state.
 */
const SCREENS = namesIn(PAGES).map((name) => ({
  name,
  Screen: asScreen(PAGES[name] as ComponentType<never>),
}));

const Tabs = () => (
  <Tab.Navigator drawBar={(bar) => <TabBar {...bar} />}>
    {namesIn(TAB_PAGES).map((name) => (
      <Tab.Screen key={name} name={name} component={TAB_PAGES[name]} />
    ))}
  </Tab.Navigator>
);
