import { StyleSheet, View } from 'react-native';

/** What stands below the docked picture. */
export const Dock = () => <View style={styles.dock} />;

const styles = StyleSheet.create({ dock: { flex: 1 } });
