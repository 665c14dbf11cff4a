/*
 * Runs the request that binds an authenticator, and adds the account name to the answers of the
 * verification steps.
 */
import { AccountSession } from '../AccountSession';
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';
import { codeKindOf } from './codeKind';

/** Binds an authenticator. Its answers name the account. */
export class BindOtpSession extends AccountSession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.bind_otp);
    // Reads `this.account` when an answer arrives, so the value set later by `start` is used. An
    // answer with its own `username` keeps it.
    this.handleVerifyData = (answer) => ({ username: this.account, ...answer });
  }

  start(account: string) {
    this.account = account;
    this.verifyCodeType = codeKindOf(account);
    const { hmAccount, lang } = this.params;
    this.run(
      this.withRiskProof((proof) => hmAccount.bindOTPV2({ account, lang, ...proof }, this.sessionHandler)),
    );
  }
}
