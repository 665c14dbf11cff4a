/*
 * Sends the request that closes an account. `start` merges the proof from `withRiskProof` into it
 * and hands the result to `run`.
 */
import { AccountSession } from '../AccountSession';
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';

/** Closes the account for good. */
export class AccountCloseSession extends AccountSession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.close_user);
  }

  /**
   * Leaves `this.account` and `this.verifyCodeType` as the base class has them; the account
   * travels in the request.
   */
  start(account: string) {
    const { hmAccount, lang } = this.params;
    this.run(
      this.withRiskProof((proof) =>
        hmAccount.safeCloseAccount(
          { action: VerifyCodeAction.close_user, account, lang, ...proof },
          this.sessionHandler,
        ),
      ),
    );
  }
}
