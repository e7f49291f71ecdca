/*
 * Draws a thin bar filled to the percentage that `programProgress` gives for the moment `at`; it
 * has no clock, so the caller has to render it again with a later `at`.
 */
import { StyleSheet, View } from 'react-native';
import type { EpgEntryDto } from '@/api/contracts/guide';
import { programProgress } from '@/data/channels';
import { colors } from './theme';

/** How far what is on has come. */
export const ProgrammeProgress = ({ programme, at }: { programme: EpgEntryDto; at: number }) => (
  <View style={styles.track}>
    <View style={[styles.progress, { width: `${programProgress(programme, at)}%` }]} />
  </View>
);

/**
 * The fill has square ends; the track's `overflow` rounds them.
 */
const styles = StyleSheet.create({
  track: {
    height: 2,
    maxWidth: 260,
    marginTop: 3,
    borderRadius: 1,
    backgroundColor: 'rgba(255,255,255,0.14)',
    overflow: 'hidden',
  },
  progress: { height: 2, backgroundColor: colors.accent },
});
