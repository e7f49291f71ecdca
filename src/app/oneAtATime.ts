/**
 * Makes work that can be asked for at any time, but runs alone and rests for `restMs` before it runs again.
 * All that is asked meanwhile gets one more run: what is on its way may know less than the last one wants.
 */
export function oneAtATime(work: () => Promise<unknown>, restMs = 0) {
  let isBusy = false;
  let isWanted = false;
  const run = () => {
    isWanted = isBusy;
    if (isBusy) return;
    isBusy = true;
    const rest = restMs > 0 && new Promise((resolve) => setTimeout(resolve, restMs));
    void Promise.allSettled([work(), rest]).then(() => {
      isBusy = false;
      if (isWanted) run();
    });
  };
  return run;
}
