import { create } from 'zustand';
import { ApiRequestError } from '@/api/http';

export type ActionDiagEntry = {
  label: string;
  phase: 'press' | 'sent' | 'ok' | 'err';
  detail?: string;
  /** The local time of day. */
  at: string;
};

const MAX_ENTRIES = 6;

/** What the user did last and what came of it, newest first: the About page shows it to support. */
export const useActionDiag = create<{ entries: ActionDiagEntry[] }>(() => ({ entries: [] }));

export function recordAction(label: string, phase: ActionDiagEntry['phase'], detail?: string) {
  const at = new Date().toTimeString().slice(0, 8);
  useActionDiag.setState(({ entries }) => ({
    entries: [{ label, phase, detail, at }, ...entries].slice(0, MAX_ENTRIES),
  }));
}

/** The same for an edit that has just been made: what it is, and whether the service takes it. */
export function recordEdit(label: string, detail: string, edit: Promise<void>): Promise<void> {
  recordAction(label, 'press', detail);
  edit.then(
    () => recordAction(label, 'ok'),
    (failure) => recordAction(label, 'err', failureDetail(failure)),
  );
  return edit;
}

export const failureDetail = (failure: unknown) =>
  failure instanceof ApiRequestError ? `HTTP ${failure.status}` : `${failure}`;
