import { useTranslation } from 'react-i18next';
import { useArmed } from '@/app/useArmed';
import { Button } from './Button';
import { Dialog, type DialogProps } from './Dialog';

type ConfirmDialogProps = Omit<DialogProps, 'children'> & { confirmLabel: string; onConfirm: () => void };

/** Asks before something that can't be taken back. Either answer closes it. */
export const ConfirmDialog = ({ confirmLabel, onConfirm, ...dialog }: ConfirmDialogProps) => (
  <Dialog {...dialog}>
    <Answers confirmLabel={confirmLabel} onConfirm={onConfirm} onClose={dialog.onClose} />
  </Dialog>
);

type AnswersProps = Pick<ConfirmDialogProps, 'confirmLabel' | 'onConfirm' | 'onClose'>;

/** There only while it is asked, so the second of two quick taps on what asks changes nothing. */
function Answers({ confirmLabel, onConfirm, onClose }: AnswersProps) {
  const { t } = useTranslation();
  const isArmed = useArmed();
  const confirm = () => {
    if (!isArmed.current) return;
    onClose();
    onConfirm();
  };
  return (
    <>
      <Button kind="ghost" label={t('common.cancel')} onPress={onClose} />
      <Button kind="danger" label={confirmLabel} onPress={confirm} />
    </>
  );
}
