/*
 * Shows a question in a panel with a danger button that confirms and a cancel button that takes
 * the first focus. Both go through one handler, which ignores presses until the armed ref is true.
 */
import { useTranslation } from 'react-i18next';
import { StyleSheet, Text, View } from 'react-native';
import { useArmed } from '@/app/useArmed';
import { Panel } from './Panel';
import { TvButton } from './TvButton';
import { text, theme } from './theme';

type ConfirmPanelProps = {
  title: string;
  /** What it is about. */
  subject?: string;
  body: string;
  confirmLabel: string;
  onConfirm: () => void;
  onClose: () => void;
};

/**
 * Asks before something that can't be taken back. Either answer closes it; OK pressed twice on what asks changes
 * nothing.
 */
export function ConfirmPanel({ title, subject, body, confirmLabel, onConfirm, onClose }: ConfirmPanelProps) {
  const { t } = useTranslation();
  // A ref, read at the moment of the press and not at render.
  const isArmed = useArmed();
  const answer = (act?: () => void) => {
    // An early press is dropped whole: it neither closes the panel nor acts.
    if (!isArmed.current) return;
    // Closing comes first, so whatever the action opens or changes happens after the close was
    // asked for. Cancel passes no action and ends here.
    onClose();
    act?.();
  };
  return (
    <Panel title={title} onClose={onClose}>
      {!!subject && (
        <Text numberOfLines={1} style={styles.subject}>
          {subject}
        </Text>
      )}
      <Text style={text.paragraph}>{body}</Text>
      <View style={styles.buttons}>
        <TvButton kind="danger" label={confirmLabel} onSelect={() => answer(onConfirm)} />
        <TvButton autoFocus kind="ghost" label={t('common.cancel')} onSelect={() => answer()} />
      </View>
    </Panel>
  );
}

const styles = StyleSheet.create({
  subject: { ...text.strong, marginBottom: theme.spacing.sm, color: theme.colors.accent },
  buttons: { flexDirection: 'row', gap: 8, marginTop: theme.spacing.lg },
});
