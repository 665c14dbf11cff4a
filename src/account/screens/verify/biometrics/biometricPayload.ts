import type { StepData } from '@/account/verification/StepRequest';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { Constants } from '@/platform/build/constants';

/** The on-chain wallet's operations, which are signed as such. */
export const walletActions: ReadonlySet<VerifyCodeAction> = new Set([
  VerifyCodeAction.trelm_transfer,
  VerifyCodeAction.trelm_approve,
  VerifyCodeAction.trelm_swap,
]);

interface Signed {
  action: VerifyCodeAction;
  paramData: StepData;
  txnId?: string;
  /** Of the signed-in user. */
  userId?: string;
  email?: string;
  phone?: string;
}

/** What the phone's key signs, as the server puts it together as well. */
export const encryptCallback = ({ action, paramData, txnId, userId, email, phone }: Signed): string => {
  const { nonce, has_biometric_keys, biometric_txn_id, user_id, type } = paramData;
  const { clientId, deviceId, os, fp_did } = Constants;
  const fieldsOf = () => {
    if (action === VerifyCodeAction.login) {
      const kind = has_biometric_keys?.FaceId ? 'faceid' : 'touchid';
      return [action, kind, biometric_txn_id, user_id, clientId, deviceId, nonce];
    }
    if (walletActions.has(action)) return [action, type, txnId, userId, clientId, deviceId, nonce];
    const who = action === VerifyCodeAction.bind_biometric_keys ? userId : email || phone;
    return [who, 'velkor', os, deviceId, fp_did, nonce];
  };
  return fieldsOf()
    .map((field) => field ?? '')
    .join('|');
};
