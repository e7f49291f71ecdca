/*
 * Joins React Navigation's stack router to `PageStack`. The router holds the routes, each render
 * turns them into pages, and Back on a page asks the router to pop, which comes round again as a
 * shorter list. The types let screens see their own parameters and the stack's actions.
 */
import {
  createNavigatorFactory,
  type DefaultNavigatorOptions,
  type NavigationProp,
  type ParamListBase,
  type StackActionHelpers,
  type StackNavigationState,
  StackRouter,
  type StackRouterOptions,
  type TypedNavigator,
  useNavigationBuilder,
} from '@react-navigation/native';
import { PageStack } from './PageStack';

/** `fades`: the page comes up where it is, in place of sliding in from the side. */
export type PageOptions = { fades?: boolean };

export type PagesNavigation<
  Params extends ParamListBase,
  Name extends keyof Params = keyof Params,
> = NavigationProp<Params, Name, undefined, StackNavigationState<Params>, PageOptions, Record<never, never>> &
  StackActionHelpers<Params>;

/**
 * Read by the type checker alone: it ties the parameter list to the state, the options and the
 * navigation object of each screen.
 */
type Bag<Params extends ParamListBase> = {
  ParamList: Params;
  NavigatorID: undefined;
  State: StackNavigationState<Params>;
  ScreenOptions: PageOptions;
  EventMap: Record<never, never>;
  NavigationList: { [Name in keyof Params]: PagesNavigation<Params, Name> };
  Navigator: typeof PagesNavigator;
};

/** Pages that lie on each other, each opened from the one below. */
export const createPages = <Params extends ParamListBase>(): TypedNavigator<Bag<Params>> =>
  createNavigatorFactory(PagesNavigator)() as never;

type NavigatorProps = DefaultNavigatorOptions<
  ParamListBase,
  undefined,
  StackNavigationState<ParamListBase>,
  PageOptions,
  Record<never, never>,
  PagesNavigation<ParamListBase>
> &
  StackRouterOptions;

function PagesNavigator(props: NavigatorProps) {
  const { state, descriptors, navigation, NavigationContent } = useNavigationBuilder<
    StackNavigationState<ParamListBase>,
    StackRouterOptions,
    StackActionHelpers<ParamListBase>,
    PageOptions,
    Record<never, never>
  >(StackRouter, props);
  // The key belongs to the route, not to the screen's name, so a screen opened twice gives two
  // pages. The array is new on each render, which `PageStack` bears because it compares keys
  // before it moves anything.
  const pages = state.routes.map(({ key }) => ({
    key,
    fades: descriptors[key]!.options.fades ?? false,
    draw: descriptors[key]!.render,
  }));
  return (
    <NavigationContent>
      <PageStack pages={pages} onBack={() => navigation.pop()} />
    </NavigationContent>
  );
}
