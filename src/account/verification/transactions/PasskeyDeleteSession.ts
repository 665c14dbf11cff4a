/*
 * Passes the session a final action that removes the passkey `credentialId`. The proof is spread
 * last, after the credential and the callback's `txn_id`, and `txnId` itself is never sent with
 * the removal.
 */
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';
import { BasePasskeySession } from './BasePasskeySession';

/** Takes a passkey off the account. */
export class PasskeyDeleteSession extends BasePasskeySession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.passkey_unbind);
  }

  start(credentialId: string, txnId?: string, ext?: string) {
    const { hmAccount } = this.params;
    this.startSession(
      ({ txn_id }) =>
        this.withRiskProof((proof) =>
          hmAccount.removePasskey({ credential_id: credentialId, txn_id, ...proof }, this.sessionHandler),
        ),
      txnId,
      ext,
    );
  }
}
