import { create } from 'zustand';

/** Whether the PIN has been given since the app started or changed its owner. Never stored. */
export const useAdultGateStore = create<{ unlocked: boolean }>(() => ({ unlocked: false }));

export const unlockAdultGate = () => useAdultGateStore.setState({ unlocked: true });
export const relockAdultGate = () => useAdultGateStore.setState({ unlocked: false });
