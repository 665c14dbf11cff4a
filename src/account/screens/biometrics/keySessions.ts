import { switchMap } from 'rxjs';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { requestVerification } from '@/account/verification/requestVerification';
import {
  BindBiometricsAuthSession,
  BiometricsUnbindSession,
} from '@/account/verification/transactions/keySessions';
import { Constants } from '@/platform/build/constants';
import { keyTypeOf } from './deviceKey';

/** Lets this phone's key stand for the account. At the end the key shows that it works. */
export const bindDeviceKey = (publicKey: string, sensor?: string) =>
  requestVerification(BindBiometricsAuthSession, (session, { ext }) =>
    session.start({ ext, biometric_type: keyTypeOf(sensor), data: publicKey }),
  );

/** Takes this phone's key off the account, and off the phone. */
export const unbindDeviceKey = () =>
  requestVerification(BiometricsUnbindSession, (session, { ext }) =>
    session.start(Constants.deviceId, undefined, ext),
  ).pipe(
    // The servers have forgotten the key: if the phone fails to delete its half, that half opens nothing.
    switchMap(() =>
      BiometryUtils.getBiometrics()
        .deleteKeys()
        .catch(() => undefined),
    ),
  );
