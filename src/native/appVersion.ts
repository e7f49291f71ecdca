import { version } from '../../package.json';

export const APP_VERSION_NAME = version;

/** Grows with each release: 1.2.3 is 10203. */
export const APP_VERSION_CODE = version.split('.').reduce((code, part) => code * 100 + Number(part), 0);
