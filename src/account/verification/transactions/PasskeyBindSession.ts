/*
 * Passes the session a final action that sends the whole risk proof with the callback's `txn_id`.
 * The session handler goes along, so that `bindPasskey` can come back to the session while it
 * runs.
 */
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';
import { BasePasskeySession } from './BasePasskeySession';

/** Adds a passkey to the account. */
export class PasskeyBindSession extends BasePasskeySession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.passkey_registration);
  }

  start(txnId?: string, ext?: string) {
    const { hmAccount } = this.params;
    this.startSession(
      ({ txn_id }) =>
        this.withRiskProof((proof) => hmAccount.bindPasskey({ txn_id, ...proof }, this.sessionHandler)),
      txnId,
      ext,
    );
  }
}
