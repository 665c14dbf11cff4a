import { firstValueFrom } from 'rxjs';
import { encryptCallback as createPayload } from '@/account/screens/verify/biometrics/biometricPayload';
import { deleteDeviceKey, isKeyInvalidated } from '@/account/screens/verify/biometrics/renewedKeys';
import { signWithDeviceKey } from '@/account/screens/verify/biometrics/signWithDeviceKey';
import { accountInfo } from '@/account/state/accountInfo';
import { findAddress } from '@/account/state/displayAccount';
import type { StepAnswer, StepRequest } from '@/account/verification/StepRequest';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { $st } from '@/base/texts/translate';
import { isRecord } from '@/network/values';
import { Constants } from '@/platform/build/constants';

/**
 * Answers a verification step, such as that of a sign-in or a withdrawal: the user unlocks the device's key with a fingerprint or
 * face, and the key signs the step's data. Undefined if the user cancels. Throws a text for the user on errors. `sensor`: type of
 * the device's sensor, such as "TouchID", if known.
 */
export const confirmWithBiometrics = async (
  { paramData, transaction }: StepRequest,
  sensor?: string,
): Promise<StepAnswer | undefined> => {
  // `fp_did`: device id of the risk service, which is part of the signed data.
  if (!paramData.nonce || !Constants.fp_did) throw $st('passkey_auth_cant_sign');
  const { userId, accounts } = accountInfo.read();
  const payload = createPayload({
    action: transaction?.usage ?? VerifyCodeAction.login,
    paramData,
    txnId: transaction?.txn_id,
    userId,
    email: findAddress(accounts, 'email'),
    phone: findAddress(accounts, 'phone_number'),
  });
  try {
    return await firstValueFrom(signWithDeviceKey(payload, sensor));
  } catch (error) {
    // The phone invalidates the key when its fingerprints or faces change. It can't be used again.
    if (isRecord(error) && isKeyInvalidated(String(error.message)))
      await deleteDeviceKey(transaction?.txn_id).catch(() => undefined);
    throw $st('passkey_auth_cant_sign');
  }
};
