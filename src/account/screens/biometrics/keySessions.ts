import { navigate } from '@/base/route/navigation';
import { Constants } from '@/platform/constants';
import { BiometryUtils } from '../../deviceKeys/BiometryUtils';
import { getKeysMd5 } from '../../deviceKeys/getKeysMd5';
import { closeStepPage } from '../../verification/pages/stepPages';
import {
  BindBiometricsAuthSession,
  BiometricsUnbindSession,
} from '../../verification/transactions/keySessions';
import { VerifyCodeAction } from '../../verification/vocabulary/VerifyCodeAction';
import { type KeyOutcome, keySessionLoans, type otherWay } from '../passkey/manage/keySessionLoans';
import { isBiometricStep } from '../verify/biometrics/signStep';
import { ensureDeviceKey, keyTypeOf } from './deviceKey';

/** Lets this phone's key stand for the account. At the end the key shows that it works. */
export const bindDeviceKey = async (outcome: KeyOutcome, sensor?: string, ext?: typeof otherWay) => {
  const publicKey = await ensureDeviceKey();
  const lent = keySessionLoans(outcome);
  const session = new BindBiometricsAuthSession({
    ...lent,
    biometricKeyMd5: getKeysMd5(publicKey),
    requestVerifyData: (requestParams) => {
      if (!isBiometricStep(requestParams.verifyTypes)) {
        lent.requestVerifyData?.(requestParams);
        return;
      }
      closeStepPage();
      navigate('TwoStepVerify', {
        action: VerifyCodeAction.bind_biometric_keys,
        requestParams,
        onResult: requestParams.verify,
      });
    },
  });
  session.start({ ext, biometric_type: keyTypeOf(sensor), data: publicKey });
  return session;
};

/** Takes this phone's key off the account, and off the phone. */
export const unbindDeviceKey = async (outcome: KeyOutcome, ext?: typeof otherWay) => {
  const keys = BiometryUtils.getBiometrics();
  const publicKey = await keys.getBiometricKey();
  const forget = () => keys.deleteKeys().then(outcome.onSuccess, outcome.onSuccess);
  const session = new BiometricsUnbindSession({
    ...keySessionLoans({ ...outcome, onSuccess: () => void forget() }),
    biometricKeyMd5: getKeysMd5(publicKey),
  });
  session.start(Constants.deviceId, undefined, ext);
  return session;
};
