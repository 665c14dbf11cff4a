import { defer, type Observable } from 'rxjs';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import type { StepAnswer } from '@/account/verification/StepRequest';
import { BiometricType } from '@/account/verification/vocabulary/BiometricType';
import { VerifyType } from '@/account/verification/vocabulary/VerifyType';
import { $st } from '@/base/texts/translate';
import { Constants } from '@/platform/build/constants';

const biometricTypes = new Set<VerifyType>([
  VerifyType.verify_FaceId,
  VerifyType.verify_TouchId,
  VerifyType.verify_Passcode,
]);

export const isBiometricStep = (verifyTypes: VerifyType[]): boolean =>
  verifyTypes.some((type) => biometricTypes.has(type));

const typeOf = async (usesPasscode: boolean, sensor?: string): Promise<BiometricType> => {
  // On Android, all sensors count as fingerprint readers. Only there, the passcode alone can protect the key.
  if (Constants.isAndroid) return usesPasscode ? BiometricType.Passcode : BiometricType.TouchId;
  // `false` accepts only sensors, not the device's passcode.
  const sensorType = sensor ?? (await BiometryUtils.getBiometrics().isSensorAvailable(false)).biometryType;
  return sensorType === 'TouchID' ? BiometricType.TouchId : BiometricType.FaceId;
};

/**
 * Signs the payload after the user has unlocked the device's key. Undefined if the user cancels. `sensor`: type of the device's
 * sensor, such as "TouchID", if the caller knows it.
 */
export const signWithDeviceKey = (payload: string, sensor?: string): Observable<StepAnswer | undefined> =>
  defer(async () => {
    // On some Android phones, the key is protected by the passcode only.
    const usesPasscode = BiometryUtils.isDeviceInPasscodeList();
    const { success, signature } = await BiometryUtils.getBiometrics().createSignature({
      promptMessage: usesPasscode ? $st('trade_wallet_swap_keyguard_title') : $st('biometrics_auth_prompt'),
      payload,
      cancelButtonText: $st('button_cancel'),
      useDeviceCredentialsOnly: usesPasscode,
    });
    if (!success || !signature) return undefined;
    return { biometric_type: await typeOf(usesPasscode, sensor), biometric_signature: signature };
  });
