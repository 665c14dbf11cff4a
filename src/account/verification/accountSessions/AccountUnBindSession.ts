/*
 * Asks the server to detach an address from the account. `start` first records the address and its
 * code kind on the session, then runs the request with a risk proof.
 */
import { AccountSession } from '../AccountSession';
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';
import { codeKindOfType } from './codeKind';

/** Takes a phone number or e-mail address off the account. */
export class AccountUnBindSession extends AccountSession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.account_unbind);
  }

  start(account: string, accountType: string) {
    this.account = account;
    // The kind follows the type, not the text: `AccountType.email` gives `email_code`, and every
    // other value gives `sms_code`.
    this.verifyCodeType = codeKindOfType(accountType);
    const { hmAccount, lang } = this.params;
    const request = { action: VerifyCodeAction.account_unbind, account, account_type: accountType, lang };
    this.run(
      this.withRiskProof((proof) => hmAccount.unbindAccount({ ...request, ...proof }, this.sessionHandler)),
    );
  }
}
