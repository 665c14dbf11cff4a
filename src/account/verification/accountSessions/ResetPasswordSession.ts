/*
 * Runs the request that starts a password reset for an account, with the risk proof added.
 */
import { AccountSession } from '../AccountSession';
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';
import { codeKindOf } from './codeKind';

/** Gives a user who has forgotten the password a new one. */
export class ResetPasswordSession extends AccountSession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.forgetPassword);
  }

  start(account: string) {
    // The account and its code kind are set before `run`, so the session has both by the time the
    // server's answer reaches `sessionHandler`.
    this.account = account;
    this.verifyCodeType = codeKindOf(account);
    const { hmAccount, lang } = this.params;
    this.run(
      this.withRiskProof((proof) =>
        hmAccount.forgetPassword({ account, lang, ...proof }, this.sessionHandler),
      ),
    );
  }
}
