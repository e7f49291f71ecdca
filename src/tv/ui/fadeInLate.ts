import { animation } from '@/native/motion';

/** For what stands in while something loads: mostly that has come before anybody sees it. */
export const fadeInLate = animation({ from: { opacity: 0 } }, 250, { delayMs: 400 });
