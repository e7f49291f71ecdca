import { useTranslation } from 'react-i18next';
import { useArmed } from '@/app/useArmed';
import { Button } from './Button';
import { Dialog, type DialogProps } from './Dialog';

type ConfirmDialogProps = Omit<DialogProps, 'children'> & { confirmLabel: string; onConfirm: () => void };

/** Asks before something that can't be taken back. Whoever opens it closes it, also once it is confirmed. */
export const ConfirmDialog = ({ confirmLabel, onConfirm, ...dialog }: ConfirmDialogProps) => (
  <Dialog {...dialog}>
    <Answers confirmLabel={confirmLabel} onConfirm={onConfirm} onCancel={dialog.onClose} />
  </Dialog>
);

type AnswersProps = { confirmLabel: string; onConfirm: () => void; onCancel: () => void };

/** There only while it is asked, so the second of two quick taps on what asks changes nothing. */
function Answers({ confirmLabel, onConfirm, onCancel }: AnswersProps) {
  const { t } = useTranslation();
  const isArmed = useArmed();
  return (
    <>
      <Button kind="ghost" label={t('common.cancel')} onPress={onCancel} />
      <Button kind="danger" label={confirmLabel} onPress={() => isArmed.current && onConfirm()} />
    </>
  );
}
