import { create } from 'zustand';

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
