/*
 * Draws the display name from the brand facts, nothing else.
 */
import { Text } from 'react-native';
import { brandInfo } from '@/app/brand';

export function App() {
  return <Text>{brandInfo.displayName}</Text>;
}
