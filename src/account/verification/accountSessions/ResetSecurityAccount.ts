import { AccountSession } from '../AccountSession';
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';

/** Replaces a phone number or e-mail address that the user can no longer reach. */
export class ResetSecurityAccount extends AccountSession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.reset_security_account);
  }

  start(account: string) {
    this.account = account;
    const { hmAccount, lang } = this.params;
    this.run(
      this.withRiskProof((proof) =>
        hmAccount.resetSecurityAccount({ account, lang, ...proof }, this.sessionHandler),
      ),
    );
  }
}
