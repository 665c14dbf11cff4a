import { useEffect, useState } from 'react';
import { accountInfo } from '@/account/state/accountInfo';
import { useAccountInfoInitialized } from '@/account/state/accountHooks';
import { letOutsideIn } from '@/base/route/outside';
import { loadTexts } from '@/base/texts/loadTexts';
import { useAppSheet, StackBottomSheetType } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import { lazyView } from '@/component/view/lazyView';
import { Constants } from '@/platform/constants';
import { cleanupOldApkFiles } from '@/platform/installers';
import { canUpdate } from '@/settings/version/openUpdate';
import { getAppVersionInfo, isNewer, VersionConfigName } from '@/settings/version/versionFile';
import { useCloudStats } from '@/settings/version/versionHooks';
import { useAppHook } from '../startHooks/useAppHook';
import { openPages } from './pages';

const { dunraAppVersion, velkorAppVersion } = VersionConfigName;
const versionFile = Constants.isDunra ? dunraAppVersion : velkorAppVersion;

/** Offers a newer version once a run, where there is one for this kind of build. */
const useVersionOffer = () => {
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
};

/** What is offered beside the pages fails without a word: it comes again with the next start. */
const KYCTips = lazyView(
  async () => {
    const [tips] = await Promise.all([import('@/account/screens/guides/KYCTips'), loadTexts('app')]);
    return tips.default;
  },
  { name: 'KYCTips' },
);
const BiometricsOffer = lazyView(
  async () => {
    const offer = import('@/account/screens/biometrics/BiometricsOffer');
    const [{ default: Offer }] = await Promise.all([offer, loadTexts('app')]);
    return Offer;
  },
  { name: 'BiometricsOffer' },
);

/** For whoever was signed in when the app started: a sign-in shows the same tips itself. */
const TipsAtStart = () => {
  const [isSignedIn] = useState(() => Boolean(accountInfo.read().userId));
  return isSignedIn && <KYCTips.View />;
};

/** Draws nothing: it holds what runs beside all pages. */
export const HooksHolderView = () => {
  useAppHook();
  useVersionOffer();
  const isAccountKnown = useAccountInfoInitialized();
  useEffect(() => {
    if (isAccountKnown) letOutsideIn(openPages);
  }, [isAccountKnown]);
  if (!isAccountKnown) return null;
  return (
    <>
      <TipsAtStart />
      {(Constants.isAndroid || Constants.isIos) && <BiometricsOffer.View />}
    </>
  );
};
