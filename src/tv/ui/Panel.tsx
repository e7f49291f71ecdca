/*
 * Shows a titled box in a modal, centred over a dark scrim. It holds no open state: a request to
 * close is only passed to the caller, who has to stop rendering it.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Modal } from '@/native/Modal';
import { text, theme, tvMetrics } from './theme';

type PanelProps = { title: string; onClose: () => void; wide?: boolean; children: ReactNode };

/** A box over the page that holds the focus until it is closed. */
export const Panel = ({ title, onClose, wide, children }: PanelProps) => (
  <Modal onRequestClose={onClose}>
    <View style={styles.scrim}>
      <View style={[styles.panel, wide && styles.wide]}>
        <Text numberOfLines={2} style={styles.title}>
          {title}
        </Text>
        {children}
      </View>
    </View>
  </Modal>
);

/**
 * The box may grow to the screen's height less the overscan at top and bottom. The wide style is
 * applied after the panel's own and replaces only its width, 480 by 760.
 */
const styles = StyleSheet.create({
  scrim: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(0,0,0,0.78)' },
  panel: {
    width: 480,
    maxHeight: tvMetrics.screen.height - 2 * tvMetrics.overscanY,
    padding: 20,
    borderWidth: StyleSheet.hairlineWidth,
    borderColor: theme.colors.outline,
    borderRadius: theme.radius.lg,
    backgroundColor: theme.colors.surface,
  },
  wide: { width: 760 },
  title: { ...text.heading, marginBottom: theme.spacing.md },
});
