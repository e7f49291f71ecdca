import { createNavigationContainerRef } from '@react-navigation/native';

/** The root container, for code outside screens. */
export const navigationRef = createNavigationContainerRef<Record<string, object | undefined>>();

export function navigate(name: string, params?: object) {
  if (navigationRef.isReady()) navigationRef.navigate(name, params);
}
