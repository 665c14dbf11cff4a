import type { StepData } from '@/account/verification/StepRequest';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { Constants } from '@/platform/build/constants';

/** Operations of the on-chain wallet, which have their own payload. */
export const walletActions: ReadonlySet<VerifyCodeAction> = new Set([
  VerifyCodeAction.trelm_transfer,
  VerifyCodeAction.trelm_approve,
  VerifyCodeAction.trelm_swap,
]);

interface PayloadData {
  action: VerifyCodeAction;
  paramData: StepData;
  txnId?: string;
  /** The signed-in user. */
  userId?: string;
  email?: string;
  phone?: string;
}

/** Returns the payload that the device's key signs. Must be identical to the server's. Despite the name, it isn't encrypted. */
export const encryptCallback = ({ action, paramData, txnId, userId, email, phone }: PayloadData): string => {
  const { nonce, has_biometric_keys, biometric_txn_id, user_id, type } = paramData;
  // `fp_did`: device id of the risk service.
  const { clientId, deviceId, os, fp_did } = Constants;
  const collectFields = () => {
    if (action === VerifyCodeAction.login) {
      // `userId` isn't known yet during a sign-in, so the server sends `user_id`.
      const sensorType = has_biometric_keys?.FaceId ? 'faceid' : 'touchid';
      return [action, sensorType, biometric_txn_id, user_id, clientId, deviceId, nonce];
    }
    if (walletActions.has(action)) return [action, type, txnId, userId, clientId, deviceId, nonce];
    const owner = action === VerifyCodeAction.bind_biometric_keys ? userId : email || phone;
    return [owner, 'velkor', os, deviceId, fp_did, nonce];
  };
  return collectFields()
    .map((field) => field ?? '')
    .join('|');
};
