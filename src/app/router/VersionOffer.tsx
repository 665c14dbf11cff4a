import { useEffect } from 'react';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import { toOptionalText } from '@/network/answer/fields';
import { Constants } from '@/platform/build/constants';
import { cleanupOldApkFiles } from '@/platform/build/installers';
import { canUpdate } from '@/settings/version/openUpdate';
import {
  getAppVersionInfo,
  isNewer,
  readVersionFile,
  VersionConfigName,
  type VersionFile,
} from '@/settings/version/versionFile';

const { dunraAppVersion, velkorAppVersion } = VersionConfigName;
const versionFileName = Constants.isDunra ? dunraAppVersion : velkorAppVersion;

/** Offers an available update, once per run. Calls `onDone` after the user has closed the offer, or if there is no update. */
export const VersionOffer = ({ onDone }: { onDone: () => void }) => {
  useEffect(() => {
    const showOffer = (file: VersionFile) => {
      const version = getAppVersionInfo(file);
      // Deletes downloaded updates, except the file of a newer version.
      cleanupOldApkFiles(isNewer(version) ? (toOptionalText(file.checksum) ?? '') : '');
      if (!canUpdate(version)) return onDone();
      const content = lazySheet(() => import('@/settings/screens/update/VersionDialog'), {
        versionInfo: file,
        cancelAction: appSheet.dismissAll,
      });
      // A required update can't be closed, and stays open after a sign-out.
      const options = version.isForce
        ? {
            dismissOnPanDown: false,
            enableHandlePanningGesture: false,
            isLocked: true,
            isKeptAfterSignOut: true,
          }
        : undefined;
      return openSheet(content, options, onDone);
    };
    const subscription = readVersionFile(versionFileName).subscribe((file) =>
      file ? showOffer(file) : onDone(),
    );
    return () => subscription.unsubscribe();
  }, [onDone]);
  return null;
};
