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

/** The payload that the device's key signs. Must be identical to the server's. */
export const encryptCallback = ({ action, paramData, txnId, userId, email, phone }: PayloadData): string => {
  const { nonce, has_biometric_keys, biometric_txn_id, user_id, type } = paramData;
  const { clientId, deviceId, os, fp_did } = Constants;
  const fieldsOf = () => {
    if (action === VerifyCodeAction.login) {
      const kind = has_biometric_keys?.FaceId ? 'faceid' : 'touchid';
      return [action, kind, biometric_txn_id, user_id, clientId, deviceId, nonce];
    }
    if (walletActions.has(action)) return [action, type, txnId, userId, clientId, deviceId, nonce];
    const owner = action === VerifyCodeAction.bind_biometric_keys ? userId : email || phone;
    return [owner, 'velkor', os, deviceId, fp_did, nonce];
  };
  return fieldsOf()
    .map((field) => field ?? '')
    .join('|');
};
