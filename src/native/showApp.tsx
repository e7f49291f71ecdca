/*
 * Titles the page and runs the given component as the app inside the `root` element.
 */
import type { ComponentType } from 'react';
import { AppRegistry } from 'react-native';

export function showApp(name: string, App: ComponentType) {
  document.title = name;
  AppRegistry.registerComponent(name, () => App);
  AppRegistry.runApplication(name, { rootTag: document.getElementById('root') });
}
