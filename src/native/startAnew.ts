const PAUSE_MS = 2000;

/**
 * For a part of the app that the network didn't bring: some browsers never ask for it again. Waits for the service,
 * or the browser would put its own message in the app's place. Any other fault would come back with each start.
 */
export async function startAnew(error: unknown): Promise<void> {
  if (!(error instanceof TypeError && /module/.test(error.message))) throw error;
  do await new Promise((resolve) => setTimeout(resolve, PAUSE_MS));
  while (!(await isReachable()));
  location.reload();
}

const isReachable = () =>
  fetch(location.href, { cache: 'no-store' }).then(
    ({ ok }) => ok,
    () => false,
  );
