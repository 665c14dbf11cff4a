import { defer } from 'rxjs';
import { AccountSession } from '../AccountSession';
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';
import type { AccountRequest } from './AccountRequest';
import { codeKindOfType } from './codeKind';

/** Proves that the account's phone number or e-mail address is the user's, for the identity check. */
export class VerifySession extends AccountSession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.kyc);
  }

  start(request: AccountRequest) {
    this.account = request.account;
    this.verifyCodeType = codeKindOfType(request.account_type);
    const { hmAccount, lang } = this.params;
    this.run(defer(() => hmAccount.verifyAccount({ lang, ...request }, this.sessionHandler)));
  }
}
