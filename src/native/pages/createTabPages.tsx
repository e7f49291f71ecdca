/*
 * Joins React Navigation's tab router to a set of pages laid over each other, with a bar that the
 * caller draws. The router says which route is shown; the navigator remembers which have been
 * opened and renders just those. Choosing a name in the bar jumps there through the router, and
 * the new state brings the page to sight.
 */
import {
  createNavigatorFactory,
  type DefaultNavigatorOptions,
  type NavigationProp,
  type ParamListBase,
  type TabActionHelpers,
  type TabNavigationState,
  TabRouter,
  type TabRouterOptions,
  type TypedNavigator,
  useNavigationBuilder,
} from '@react-navigation/native';
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Freeze } from '../Freeze';

/**
 * Empty: these tabs have neither events nor screen options of their own, and the one type stands
 * for both.
 */
type Events = Record<never, never>;

type TabNavigation<Params extends ParamListBase, Name extends keyof Params = keyof Params> = NavigationProp<
  Params,
  Name,
  undefined,
  TabNavigationState<Params>,
  Events,
  Events
> &
  TabActionHelpers<Params>;

type Bag<Params extends ParamListBase> = {
  ParamList: Params;
  NavigatorID: undefined;
  State: TabNavigationState<Params>;
  ScreenOptions: Events;
  EventMap: Events;
  NavigationList: { [Name in keyof Params]: TabNavigation<Params, Name> };
  Navigator: typeof TabsNavigator;
};

/** Pages side by side, of which one shows. Each begins when it is first opened, and then stays as it was left. */
export const createTabPages = <Params extends ParamListBase>(): TypedNavigator<Bag<Params>> =>
  createNavigatorFactory(TabsNavigator)() as never;

/**
 * `shown` and `onSelect` both speak of route names, while the pages are told apart by route keys.
 */
type TabBarProps = { shown: string; onSelect: (name: string) => void };

type NavigatorProps = DefaultNavigatorOptions<
  ParamListBase,
  undefined,
  TabNavigationState<ParamListBase>,
  Events,
  Events,
  TabNavigation<ParamListBase>
> & { drawBar: (props: TabBarProps) => ReactNode };

/**
 * `drawBar` is taken out so that the router doesn't get it. It is called as a plain function, so
 * hooks used directly in it would count as this component's own.
 */
function TabsNavigator({ drawBar, ...props }: NavigatorProps) {
  // With `none`, going back doesn't lead to the tab shown before.
  const { state, descriptors, navigation, NavigationContent } = useNavigationBuilder<
    TabNavigationState<ParamListBase>,
    TabRouterOptions,
    TabActionHelpers<ParamListBase>,
    Events,
    Events
  >(TabRouter, { ...props, backBehavior: 'none' });
  const shown = state.routes[state.index]!;
  const [begun, setBegun] = useState<readonly string[]>([]);
  // Set while rendering, so React renders again before anything is painted; the check ends that
  // after one round. Opening the first and then the third of three tabs leaves two keys here, and
  // the second tab is not rendered.
  if (!begun.includes(shown.key)) setBegun([...begun, shown.key]);
  // A tab that was left keeps its place in the tree under the same key, hidden and frozen, and so
  // keeps its state.
  return (
    <NavigationContent>
      <View style={styles.pages}>
        {state.routes
          .filter(({ key }) => begun.includes(key))
          .map(({ key }) => (
            <View key={key} style={[styles.page, key !== shown.key && styles.hidden]}>
              <Freeze freeze={key !== shown.key}>{descriptors[key]!.render()}</Freeze>
            </View>
          ))}
      </View>
      {drawBar({ shown: shown.name, onSelect: navigation.jumpTo })}
    </NavigationContent>
  );
}

const styles = StyleSheet.create({
  pages: { flex: 1, overflow: 'hidden' },
  page: { position: 'absolute', top: 0, left: 0, width: '100%', height: '100%' },
  hidden: { display: 'none' },
});
