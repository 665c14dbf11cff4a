import { catchError, defer, EMPTY, map, type Observable, of } from 'rxjs';
import { AccountManager } from '../manager/AccountManager';
import { useAccountInfoUserId } from '../state/accountHooks';
import { BiometryUtils } from './BiometryUtils';
import { getKeysMd5 } from './getKeysMd5';
import { useAnswer } from './useAnswer';
import { usePasscodeEnableStatus } from './usePasscodeEnableStatus';
import { usePublicKey } from './usePublicKey';
import { useSupportedBiometry } from './useSupportedBiometry';

const askServer = (digest: string, isByPasscode: boolean): Observable<boolean> =>
  defer(() => AccountManager.shared.hasBoundBiometrics([digest])).pipe(
    map(({ has_biometric_keys: { FaceId, TouchId, Passcode } = {} }) =>
      Boolean(isByPasscode ? Passcode : FaceId || TouchId),
    ),
    catchError(() => of(false)),
  );

/** Whether the account knows this phone's key; nothing for guests, while not active, and until it is known. */
export const useBiometricBound = (active: boolean, trigger?: unknown): boolean | undefined => {
  const digest = getKeysMd5(usePublicKey(active, trigger));
  const { isSupport } = useSupportedBiometry(active);
  const canUsePasscode = usePasscodeEnableStatus(active);
  const userId = useAccountInfoUserId();

  const decide = (): Observable<boolean | undefined> => {
    if (!userId || !active) return of(undefined);
    const isByPasscode = BiometryUtils.isDeviceInPasscodeList();
    const isBySensor = BiometryUtils.isDeviceInSafeList() || BiometryUtils.isSpecialSupportTrelm();
    if (isBySensor && !isSupport) return of(isSupport);
    if (isByPasscode && !canUsePasscode) return of(canUsePasscode);
    if (digest === undefined) return EMPTY;
    return digest && (isBySensor || isByPasscode) ? askServer(digest, isByPasscode) : of(false);
  };
  return useAnswer(decide, [userId, active, isSupport, canUsePasscode, digest].join('|'), trigger);
};
