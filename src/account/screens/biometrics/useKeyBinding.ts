import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { catchError, defer, EMPTY, type Observable, switchMap } from 'rxjs';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { useBiometricBound } from '@/account/deviceKeys/useBiometricBound';
import { usePasscodeEnableStatus } from '@/account/deviceKeys/usePasscodeEnableStatus';
import { useSupportedBiometry } from '@/account/deviceKeys/useSupportedBiometry';
import { reportPasskeyError } from '@/account/screens/passkey/manage/reportPasskeyError';
import { useAccountInfo } from '@/account/state/accountHooks';
import { useBioBindData } from '@/account/state/useBioBindData';
import { useVerification } from '@/account/verification/useVerification';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { toast } from '@/component/toast/toast';
import { openAppSettings } from '@/platform/device/appSettings';
import { ensureDeviceKey } from './deviceKey';
import { bindDeviceKey, unbindDeviceKey } from './keySessions';
import { showBiometricsFactorAuthWarning } from './showBiometricsFactorAuthWarning';

/**
 * Lets users confirm with their face, fingerprint or passcode instead of codes. For this, the device creates a key, which is bound to
 * the account. Returns whether it is bound (`isOn`), and `change` to bind or unbind it.
 */
export const useKeyBinding = (onBound: () => void) => {
  const st = useStr();
  const navigation = useNavigation();
  const { isBusy, runVerification } = useVerification();
  const [changeCount, setChangeCount] = useState(0);
  // Refresh when the user returns from the system settings or from adding a second factor.
  const trigger = `${usePageActive()}${changeCount}`;
  // Some devices protect their key by the passcode instead of biometrics.
  const usesPasscode = BiometryUtils.isDeviceInPasscodeList();
  // `isSupport`: the sensor can be used now. `canEnable`: also if the user still has to set it up or permit it.
  const { isSupport, canEnable, isLocked, supportType } = useSupportedBiometry(trigger);
  const canUsePasscode = usePasscodeEnableStatus(trigger);
  // `true`: load the state as long as this hook is mounted.
  const isBound = useBiometricBound(true, trigger);
  // The user must first add one of these second factors. Undefined if none is needed.
  const missingFactors = useBioBindData(useAccountInfo());
  const feature = BiometryUtils.getTypeName(st, supportType) || st('biometrics_fingerprint');

  /** `verifiedRequest` asks the user for verification before it changes the key. */
  const changeKey = (verifiedRequest: Observable<unknown>, onDone?: () => void) =>
    runVerification(verifiedRequest, {
      next: () => {
        setChangeCount((count) => count + 1);
        onDone?.();
      },
      error: reportPasskeyError,
    });
  const bind = () => {
    const key = defer(ensureDeviceKey).pipe(
      catchError(() => {
        toast(st('biometrics_key_failed', { feature }));
        return EMPTY;
      }),
    );
    changeKey(key.pipe(switchMap((publicKey) => bindDeviceKey(publicKey, supportType))), () => {
      toast(st('biometrics_bound', { feature }));
      onBound();
    });
  };

  /** Explains why biometrics can't be turned on yet: locked, not available, or not set up on the device. */
  const explainSetUp = () => {
    if (isLocked) toast(st('biometrics_locked', { feature }));
    else if (!usesPasscode && !canEnable) toast(st('biometrics_not_available'));
    else
      AlertOb({
        title: st('biometrics_set_up_title', { feature }),
        content: st('biometrics_set_up_text'),
        okText: st('biometrics_open_settings'),
      }).subscribe((isConfirmed) => isConfirmed && openAppSettings());
  };

  const turnOn = () => {
    const canProtectKey = usesPasscode ? canUsePasscode : isSupport;
    if (!canProtectKey) explainSetUp();
    else if (missingFactors)
      showBiometricsFactorAuthWarning({ str: st, bindData: missingFactors, navigation }, supportType);
    else bind();
  };
  return {
    feature,
    supportType,
    isOn: Boolean(isBound),
    isBusy: isBusy || isBound === undefined,
    change: (isOn: boolean) => {
      if (isBusy) return;
      if (isOn) turnOn();
      else changeKey(unbindDeviceKey());
    },
  };
};
