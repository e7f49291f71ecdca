/*
 * Draws the app's messages on TV: a card centred over a nearly opaque backdrop, with buttons that
 * show the focus by their colours. A request to close goes to the caller's `onBack`, and the
 * caller alone decides whether the message goes away.
 */
import { StyleSheet, Text, View } from 'react-native';
import { Modal } from '@/native/Modal';
import { FocusPressable } from '@/tv/ui/FocusPressable';
import { text, theme, tvType } from '@/tv/ui/theme';
import type { MessageButtonProps, MessageProps } from './RootModal';

export const TvMessage = ({ title, body, onBack, children }: MessageProps) => (
  <Modal onRequestClose={onBack}>
    <View style={styles.dim}>
      <View style={styles.card}>
        <Text style={text.page}>{title}</Text>
        <Text style={styles.body}>{body}</Text>
        {children}
      </View>
    </View>
  </Modal>
);

/**
 * Here `dimmed` only lowers the opacity: the button stays in place for the remote's focus and
 * still gets its `onPress`, while the phone's button is disabled.
 */
export function TvMessageButton({ label, onPress, primary = false, dimmed = false }: MessageButtonProps) {
  // Ring and scaling are off because fill and label colour show the focus instead. One button of a
  // message should be `primary`, since that is the one that asks for the focus.
  return (
    <FocusPressable autoFocus={primary} ring={false} scaleTo={1} onPress={onPress}>
      {({ focused }) => (
        <View style={[styles.button, focused && styles.focusedButton, dimmed && styles.dimmed]}>
          <Text style={[styles.label, focused && styles.focusedLabel]}>{label}</Text>
        </View>
      )}
    </FocusPressable>
  );
}

/**
 * Later styles in an array win, so the focused fill replaces the normal one. Dimming touches only
 * the opacity and thus combines with either.
 */
const styles = StyleSheet.create({
  dim: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: 'rgba(0,0,0,0.9)' },
  card: {
    width: '86%',
    maxWidth: 460,
    padding: theme.spacing.xl,
    gap: theme.spacing.md,
    borderRadius: theme.radius.lg,
    backgroundColor: theme.colors.surface,
    borderWidth: 1,
    borderColor: theme.colors.outline,
  },
  body: { ...text.paragraph, marginBottom: theme.spacing.sm },
  button: {
    minHeight: 44,
    paddingHorizontal: theme.spacing.lg,
    paddingVertical: theme.spacing.sm,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: theme.radius.md,
    backgroundColor: theme.colors.control,
  },
  focusedButton: { backgroundColor: theme.colors.focusRing },
  dimmed: { opacity: 0.6 },
  label: {
    color: theme.colors.textPrimary,
    fontFamily: theme.fonts.body,
    fontSize: tvType.body,
    fontWeight: '700',
    textAlign: 'center',
  },
  focusedLabel: { color: theme.colors.focusInk },
});
