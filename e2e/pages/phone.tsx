import { NavigationContainer, useRoute } from '@react-navigation/native';
import { memo, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { Text, View } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { pastTheLock } from '@/data/adultLock';
import { ScrollList } from '@/native/list/ScrollList';
import { Sheet } from '@/native/over/Sheet';
import { createPages } from '@/native/pages/createPages';
import { createTabPages } from '@/native/pages/createTabPages';
import { PullToRefresh } from '@/native/touch/PullToRefresh';
import { Touchable } from '@/native/touch/Touchable';
import { AdultPinSheet } from '@/phone/shell/AdultPinSheet';
import { asScreen } from '@/phone/shell/asScreen';
import { type RootStackParams, type TabParams, useRootNav } from '@/phone/shell/routes';
import { TabBar } from '@/phone/shell/TabBar';
import { PageHeader } from '@/phone/ui/PageHeader';
import { colors, text } from '@/phone/ui/theme';
import '@/i18n/i18n';
import '@/native/fonts';

const Stack = createPages<RootStackParams>();
const Tab = createTabPages<TabParams>();

const Key = ({ name, onPress }: { name: string; onPress: () => void }) => (
  <Touchable testID={name} onPress={onPress} style={{ padding: 12, margin: 4, backgroundColor: '#333' }}>
    <Text style={text.body}>{name}</Text>
  </Touchable>
);

/**
 * Built once outside the component, so both tabs and every render hand ScrollList the same array
 * of 50,000 items.
 */
const rows = Array.from({ length: 50_000 }, (_, i) => ({ id: `r${i}` }));
/**
 * Must equal the height of 56 in the style of Row, as the list gets its sizes from here and not
 * from the drawn rows.
 */
const rowHeight = () => 56;
/**
 * The id is a plain string, so memo can skip a row when TabPage renders again after a refresh.
 */
const Row = memo(({ id }: { id: string }) => (
  <Touchable onPress={() => {}} style={{ height: 56, justifyContent: 'center', paddingHorizontal: 16 }}>
    <Text style={text.body}>{id}</Text>
  </Touchable>
));
/**
 * Kept outside TabPage so that its identity does not change between renders.
 */
const drawRow = ({ id }: { id: string }) => <Row id={id} />;

const PERSON = { tmdbId: 1, name: 'One' };

/**
 * Serves both tabs: the route's name tells them apart in the heading, and each mounted tab counts
 * its own refreshes. A first pull on Home turns "Home 0" into "Home 1". isRefreshing stays false,
 * so a refresh is over as soon as it is counted.
 */
function TabPage() {
  const { name } = useRoute();
  const navigation = useRootNav();
  const [refreshes, setRefreshes] = useState(0);
  return (
    <PullToRefresh isRefreshing={false} onRefresh={() => setRefreshes(refreshes + 1)} color={colors.accent}>
      <ScrollList
        items={rows}
        sizeOf={rowHeight}
        drawItem={drawRow}
        head={
          <View>
            <Text style={text.page}>{`${name} ${refreshes}`}</Text>
            <Key
              name="locked"
              onPress={() => pastTheLock(true, () => navigation.navigate('Person', PERSON))}
            />
            <Key name="open" onPress={() => navigation.navigate('Person', PERSON)} />
          </View>
        }
      />
    </PullToRefresh>
  );
}

/**
 * The push button adds a page with the next number, so Person 1 leads to Person 2 on top of it.
 * The tabs button navigates with pop, which goes back to the Tabs page already in the stack
 * instead of adding a second one.
 */
function Person({ tmdbId }: RootStackParams['Person']) {
  const navigation = useRootNav();
  const [isOpen, setOpen] = useState(false);
  // Throws while rendering, which is how a page that fails is produced. The fail button leads here
  // directly, and so does push from page 12.
  if (tmdbId === 13) throw new Error('Thirteen');
  return (
    <View style={{ flex: 1, backgroundColor: colors.surface }}>
      <PageHeader title={`Page ${tmdbId}`} />
      <Key name="push" onPress={() => navigation.push('Person', { tmdbId: tmdbId + 1, name: '' })} />
      <Key name="fail" onPress={() => navigation.push('Person', { tmdbId: 13, name: '' })} />
      <Key name="tabs" onPress={() => navigation.navigate('Tabs', { screen: 'Live' }, { pop: true })} />
      <Key name="sheet" onPress={() => setOpen(true)} />
      <Sheet
        isOpen={isOpen}
        onClose={() => setOpen(false)}
        label="Sheet"
        closeLabel="Close"
        scrim={colors.scrim}
      >
        <View style={{ height: 300, backgroundColor: colors.surfaceRaised }}>
          <Text style={text.title}>In the sheet</Text>
          <Key name="again" onPress={() => {}} />
        </View>
      </Sheet>
    </View>
  );
}

const Tabs = () => (
  <Tab.Navigator drawBar={(bar) => <TabBar {...bar} />}>
    <Tab.Screen name="Home" component={TabPage} />
    <Tab.Screen name="Live" component={TabPage} />
  </Tab.Navigator>
);

// Person takes its params as props and not from a route, so it is registered through asScreen;
// Tabs needs none. With documentTitle off, navigation leaves the title of the document alone.
createRoot(document.querySelector('#root')!).render(
  <SafeAreaProvider>
    <NavigationContainer documentTitle={{ enabled: false }}>
      <Stack.Navigator>
        <Stack.Screen name="Tabs" component={Tabs} />
        <Stack.Screen name="Person" component={asScreen(Person)} />
      </Stack.Navigator>
      <AdultPinSheet />
    </NavigationContainer>
  </SafeAreaProvider>,
);
