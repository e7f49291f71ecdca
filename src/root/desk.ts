import { deviceLocale, i18n, showLocale } from '@/i18n/i18n';
import { openDesk } from '@/native/deskPage';

/** The page speaks the computer's language, whichever its drawn devices are set to. */
void (deviceLocale ? showLocale(deviceLocale) : Promise.resolve()).then(() => openDesk(i18n.t));
