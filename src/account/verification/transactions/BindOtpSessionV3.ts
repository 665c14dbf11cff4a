/*
 * Passes the session a final action that binds the authenticator for `username`. The request
 * carries the `txn_id` of the transaction that the callback receives, not `txnId`, which only goes
 * into `startSession` along with `ext`.
 */
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';
import { BasePasskeySession } from './BasePasskeySession';

/** Binds an authenticator, confirmed with what protects the account already. */
export class BindOtpSessionV3 extends BasePasskeySession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.bind_otp);
  }

  start(username: string, txnId?: string, ext?: string) {
    const { hmAccount } = this.params;
    this.startSession(
      ({ txn_id }) =>
        this.withRiskProof((proof) =>
          hmAccount.bindOTPV3({ username, txn_id, ...proof }, this.sessionHandler),
        ),
      txnId,
      ext,
    );
  }
}
