import { useEffect } from 'react';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { useBiometricBound } from '@/account/deviceKeys/useBiometricBound';
import { useSupportedBiometry } from '@/account/deviceKeys/useSupportedBiometry';
import { AccountManager } from '@/account/manager/AccountManager';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { useAppCenterSheet } from '@/component/sheet/centerSheet';
import { LocalStorage } from '@/network/store/LocalStorage';
import { LocalStorageKey } from '@/network/store/LocalStorageKey';
import { readNow } from '@/network/store/readNow';
import { BiometricsAuthEnableView } from './BiometricsAuthEnableView';

const { KEY_ACCOUNT_PAGE_GUIDE_SHOWED, KEY_BIOMETRICS_AUTH_PROMOTE_DIALOG_SHOWED } = LocalStorageKey;

const isMarked = (key: string) => readNow(LocalStorage.get(key)) === 'true';

/** Draws nothing: once on each phone, users who know their account page are offered their face or finger as a key. */
export default function BiometricsOffer() {
  const sheet = useAppCenterSheet();
  const userId = useAccountInfoUserId();
  const isBound = useBiometricBound(true);
  const { isSupport, supportType } = useSupportedBiometry();
  const isExpired = AccountManager.shared.isRefreshExpired();
  const isDue = BiometryUtils.isDeviceInSafeList() && Boolean(userId) && isBound === false && !isExpired;
  useEffect(() => {
    if (!isDue || !isSupport) return;
    if (!isMarked(KEY_ACCOUNT_PAGE_GUIDE_SHOWED) || isMarked(KEY_BIOMETRICS_AUTH_PROMOTE_DIALOG_SHOWED))
      return;
    sheet.present(<BiometricsAuthEnableView navigate={navigate} sensor={supportType} />, false);
    LocalStorage.set(KEY_BIOMETRICS_AUTH_PROMOTE_DIALOG_SHOWED, 'true');
  }, [sheet, isDue, isSupport, supportType]);
  return null;
}
