import { useEffect } from 'react';
import { StackBottomSheetType, useAppSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import { Constants } from '@/platform/constants';
import { cleanupOldApkFiles } from '@/platform/installers';
import { canUpdate } from '@/settings/version/openUpdate';
import { getAppVersionInfo, isNewer, VersionConfigName } from '@/settings/version/versionFile';
import { useCloudStats } from '@/settings/version/versionHooks';

const { dunraAppVersion, velkorAppVersion } = VersionConfigName;
const versionFile = Constants.isDunra ? dunraAppVersion : velkorAppVersion;

/** Offers a newer version once a run, where there is one for this kind of build. */
export const VersionOffer = () => {
  const sheet = useAppSheet();
  const versionInfo = useCloudStats(versionFile);
  useEffect(() => {
    if (!versionInfo) return;
    const version = getAppVersionInfo(versionInfo);
    cleanupOldApkFiles(isNewer(version) ? (versionInfo.checksum ?? '') : '');
    if (!canUpdate(version)) return;
    const content = lazySheet(() => import('@/settings/screens/update/VersionDialog'), {
      versionInfo,
      cancelAction: sheet.dismissAll,
    });
    const options = version.isForce
      ? { dismissOnPanDown: false, enableHandlePanningGesture: false, isLocked: true }
      : undefined;
    sheet.present(StackBottomSheetType.custom, content, [550], options);
  }, [versionInfo, sheet]);
  return null;
};
