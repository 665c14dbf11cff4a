import { useLocale } from '@/base/texts/translate';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { getKeysMd5 } from '../../deviceKeys/getKeysMd5';
import { useBiometricBound } from '../../deviceKeys/useBiometricBound';
import { usePasskeySupported } from '../../deviceKeys/usePasskeySupported';
import { usePublicKey } from '../../deviceKeys/usePublicKey';
import { AccountManager } from '../../manager/AccountManager';
import { requestGtCaptcha } from '../../risk/requestGtCaptcha';
import { useAppDeviceInfo } from '../deviceInfo/useAppDeviceInfo';
import type { CreateOrderVerify } from './createOrderWithVerify';
import { verifyOrder } from './verifyOrder';

/** For forms that place orders: how the user confirms one that the server holds. */
export const useCreateOrderCheck = () => {
  const lang = useLocale();
  const deviceInfo = useAppDeviceInfo();
  const biometricKeyMd5 = getKeysMd5(usePublicKey(true));
  const isBound = useBiometricBound(true);
  const canUsePasskey = usePasskeySupported() || isBound === true;

  const createOrderVerify: CreateOrderVerify = (summary, withoutPasskey = false) => {
    const { calcEnvData, calcEnvSign } = getTradeDependencyInstance();
    return verifyOrder(summary, deviceInfo, {
      hmAccount: AccountManager.shared.hmAccount,
      lang,
      calcEnvData,
      calcEnvSign,
      requestGtCaptcha,
      biometricKeyMd5,
      enablePasskey: canUsePasskey && !withoutPasskey,
    });
  };
  return { createOrderVerify };
};
