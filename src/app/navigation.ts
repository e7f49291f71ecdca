import { createNavigationContainerRef } from '@react-navigation/native';

/** The root container, for code outside screens. */
export const navigationRef = createNavigationContainerRef<Record<string, object | undefined>>();

/** With `pop` it goes back to such a page where one is open below. */
export function navigate(name: string, params?: object, options?: { pop: boolean }) {
  if (navigationRef.isReady()) navigationRef.navigate(name, params, options);
}
