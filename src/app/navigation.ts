import { CommonActions, createNavigationContainerRef } from '@react-navigation/native';

/** The root container, for code outside screens. */
export const navigationRef = createNavigationContainerRef<Record<string, object | undefined>>();

/** With `pop` it goes back to such a page where one is open below. */
export function navigate(name: string, params?: object, options?: { pop: boolean }) {
  if (navigationRef.isReady()) navigationRef.navigate(name, params, options);
}

/** Takes such a page out from below others, so that the next one opens on them. */
export function dropCovered(name: string) {
  const state = navigationRef.isReady() && navigationRef.getRootState();
  if (!state) return;
  const routes = state.routes.filter((route, i) => route.name !== name || i === state.index);
  if (routes.length < state.routes.length)
    navigationRef.dispatch(CommonActions.reset({ ...state, routes, index: routes.length - 1 }));
}
