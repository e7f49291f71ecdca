import { APP_VERSION_NAME } from './appVersion';
import { deviceKind } from './device';

/** Off without an address to report to. Reports hold no personal data. */
export async function startCrashReports(dsn: string, appName: string): Promise<void> {
  if (!dsn.trim()) return;
  const sentry = await import('@sentry/browser');
  sentry.init({
    dsn: dsn.trim(),
    environment: 'sideload',
    release: `${appName.toLowerCase()}@${APP_VERSION_NAME}`,
    tracesSampleRate: 0,
    // They'd list the addresses that were fetched, and a stream's address holds its account's password.
    integrations: (defaults) => defaults.filter(({ name }) => name !== 'Breadcrumbs'),
  });
  sentry.setTag('surface', deviceKind);
}
