/*
 * Passes the session a final action that removes the key of `bioDeviceId`. Of the risk proof it
 * forwards only `bzdata`, and the request gets no session handler, so it can't ask for anything
 * more through one.
 */
import { AccountService } from '../../client/AccountService';
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';
import { BasePasskeySession } from './BasePasskeySession';

/** Takes a phone's biometric key off the account. */
export class BiometricsUnbindSession extends BasePasskeySession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.unbind_biometric_key);
  }

  start(bioDeviceId: string, txnId?: string, ext?: string) {
    this.startSession(
      ({ txn_id }) =>
        this.withRiskProof(({ bzdata }) =>
          AccountService.unbindBiometrics({ bio_device_id: bioDeviceId, txn_id, bzdata }),
        ),
      txnId,
      ext,
    );
  }
}
