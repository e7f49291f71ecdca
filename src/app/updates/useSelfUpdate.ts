/*
 * Takes a build from download to installer and tells the component that uses it how far it is. A
 * ref admits one run at a time, while the state carries what is drawn. An error in either step
 * ends in failed, which stays until the next try, and the steps are recorded for diagnostics.
 */
import { useRef, useState } from 'react';
import { recordAction } from '@/app/diagnostics';
import { downloadPackage, openPackage } from '@/native/packageInstaller';
import type { UpdateManifest } from './updateManifest';

export type SelfUpdate = {
  isDownloading: boolean;
  /** Null while the size is unknown. */
  percent: number | null;
  failed: boolean;
  install: (manifest: UpdateManifest) => Promise<void>;
};

/** Downloads a build, checks it and hands it over; shown wherever an update is offered. */
export function useSelfUpdate(): SelfUpdate {
  const [state, setState] = useState({ isDownloading: false, percent: null as number | null, failed: false });
  // A ref changes at once; a second press before the next render would still see the old state.
  const isBusy = useRef(false);

  const install = async (manifest: UpdateManifest) => {
    if (isBusy.current) return;
    isBusy.current = true;
    const label = `update:${manifest.versionName}`;
    recordAction(label, 'press');
    setState({ isDownloading: true, percent: null, failed: false });
    // Tells the record of a failure which of the two steps threw.
    let step = 'download';
    try {
      const file = await downloadPackage(manifest.url, manifest.sha256, (percent) =>
        setState((current) => ({ ...current, percent })),
      );
      recordAction(label, 'sent', 'downloaded');
      step = 'install';
      // A url that ends in /downloads/2.apk gives the file name 2.apk.
      openPackage(file, manifest.url.slice(manifest.url.lastIndexOf('/') + 1));
      recordAction(label, 'ok', 'installer opened');
      setState({ isDownloading: false, percent: null, failed: false });
    } catch (error) {
      recordAction(label, 'err', `${step} ${error instanceof Error ? error.message : 'failed'}`);
      setState({ isDownloading: false, percent: null, failed: true });
    } finally {
      isBusy.current = false;
    }
  };

  return { ...state, install };
}
