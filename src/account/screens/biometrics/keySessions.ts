import { switchMap } from 'rxjs';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { requestVerification } from '@/account/verification/requestVerification';
import {
  BindBiometricsAuthSession,
  BiometricsUnbindSession,
} from '@/account/verification/transactions/keySessions';
import { Constants } from '@/platform/build/constants';
import { keyTypeOf } from './deviceKey';

// This device's key lets the user confirm actions by fingerprint or face instead of codes. Changing it has to be verified first:
// `ext` is set if the user has chosen codes for that instead of a passkey.

/** Binds this device's key to the account. The last step is a signature that verifies the key. */
export const bindDeviceKey = (publicKey: string, sensor?: string) =>
  requestVerification(BindBiometricsAuthSession, (session, { ext }) =>
    session.start({ ext, biometric_type: keyTypeOf(sensor), data: publicKey }),
  );

/** Removes this device's key from the account and from the device. */
export const unbindDeviceKey = () =>
  requestVerification(BiometricsUnbindSession, (session, { ext }) =>
    // `undefined`: no earlier transaction is continued.
    session.start(Constants.deviceId, undefined, ext),
  ).pipe(
    // The servers have removed the key, so a remaining copy on the device is harmless.
    switchMap(() =>
      BiometryUtils.getBiometrics()
        .deleteKeys()
        .catch(() => undefined),
    ),
  );
