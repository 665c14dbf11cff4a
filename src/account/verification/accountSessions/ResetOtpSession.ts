/*
 * Runs the request that removes an authenticator. `start` needs no account type, as the code kind
 * is read from the account's text.
 */
import { AccountSession } from '../AccountSession';
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';
import { codeKindOf } from './codeKind';

/** Takes a lost authenticator off the account. */
export class ResetOtpSession extends AccountSession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.reset_otp);
  }

  start(account: string) {
    this.account = account;
    this.verifyCodeType = codeKindOf(account);
    const { hmAccount, lang } = this.params;
    this.run(
      this.withRiskProof((proof) =>
        hmAccount.resetOtpV2(
          { action: VerifyCodeAction.reset_otp, account, lang, ...proof },
          this.sessionHandler,
        ),
      ),
    );
  }
}
