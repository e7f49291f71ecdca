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
  onCancel: () => void;
};

/** Asks before something that can't be taken back. OK pressed twice on what asks changes nothing. */
export function ConfirmPanel({ title, subject, body, confirmLabel, onConfirm, onCancel }: ConfirmPanelProps) {
  const { t } = useTranslation();
  const isArmed = useArmed();
  return (
    <Panel title={title} onClose={onCancel}>
      {!!subject && (
        <Text numberOfLines={1} style={styles.subject}>
          {subject}
        </Text>
      )}
      <Text style={text.paragraph}>{body}</Text>
      <View style={styles.buttons}>
        <TvButton kind="danger" label={confirmLabel} onSelect={() => isArmed.current && onConfirm()} />
        <TvButton
          autoFocus
          kind="ghost"
          label={t('common.cancel')}
          onSelect={() => isArmed.current && onCancel()}
        />
      </View>
    </Panel>
  );
}

const styles = StyleSheet.create({
  subject: { ...text.strong, marginBottom: theme.spacing.sm, color: theme.colors.accent },
  buttons: { flexDirection: 'row', gap: 8, marginTop: theme.spacing.lg },
});
