/*
 * Draws a message with the phone's or the TV's components, chosen by the platform, so that callers
 * write one set of props for both.
 */
import { type ReactNode, useEffect } from 'react';
import { openRootModal } from '@/app/modalGate';
import { platform } from '@/native/device';
import { PhoneMessage, PhoneMessageButton } from './PhoneMessage';
import { TvMessage, TvMessageButton } from './TvMessage';

export type MessageProps = { title: string; body: string; onBack: () => void; children: ReactNode };
export type MessageButtonProps = { label: string; onPress: () => void; primary?: boolean; dimmed?: boolean };

/** A message of the app itself, over everything, drawn as the rest of the interface. */
export function RootModal(props: MessageProps) {
  // Runs once per mount, and React calls the function it returns on unmount. A closed message must
  // therefore be unmounted, as its callers do by returning null.
  useEffect(openRootModal, []);
  return platform.isTV ? <TvMessage {...props} /> : <PhoneMessage {...props} />;
}

export const RootModalButton = (props: MessageButtonProps) =>
  platform.isTV ? <TvMessageButton {...props} /> : <PhoneMessageButton {...props} />;
