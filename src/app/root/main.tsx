/*
 * Registers App under the display name, then runs it in the root element.
 */
import { AppRegistry } from 'react-native';
import { brandInfo } from '@/app/brand';
import { App } from './App';

AppRegistry.registerComponent(brandInfo.displayName, () => App);
AppRegistry.runApplication(brandInfo.displayName, { rootTag: document.getElementById('root') });
