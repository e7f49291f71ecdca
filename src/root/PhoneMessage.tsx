/*
 * Maps the app's messages and their buttons onto the phone's dialog and button: closing the dialog
 * calls `onBack`, and `dimmed` becomes `disabled`.
 */
import { Button } from '@/phone/ui/Button';
import { Dialog } from '@/phone/ui/Dialog';
import type { MessageButtonProps, MessageProps } from './RootModal';

export const PhoneMessage = ({ onBack, ...message }: MessageProps) => (
  <Dialog isOpen onClose={onBack} {...message} />
);

export const PhoneMessageButton = ({ primary = false, dimmed = false, ...button }: MessageButtonProps) => (
  <Button kind={primary ? 'solid' : 'ghost'} disabled={dimmed} {...button} />
);
