/*
 * Starts crash reports without waiting for them, then hands the app over to be shown.
 */
import { brand } from '@/brand';
import { startCrashReports } from '@/native/crashReports';
import { showApp } from '@/native/showApp';
import { App } from './App';

startCrashReports(brand.sentryDsn, brand.displayName).catch(() => {}); // the app runs without
showApp(brand.displayName, App);
