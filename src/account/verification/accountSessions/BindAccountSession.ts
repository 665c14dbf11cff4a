/*
 * Asks the server to attach one more address. The fields of the screen's request pass through to
 * the server, together with the risk proof.
 */
import { AccountSession } from '../AccountSession';
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';
import type { AccountRequest } from './AccountRequest';
import { codeKindOfType } from './codeKind';

/** Adds a second phone number or e-mail address to the account. */
export class BindAccountSession extends AccountSession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.accountBind);
  }

  start(request: AccountRequest) {
    this.account = request.account;
    this.verifyCodeType = codeKindOfType(request.account_type);
    const { hmAccount, lang } = this.params;
    // Spread order decides clashes: a field in `request` replaces `action` or `lang` of the same
    // name, and a field in `proof` replaces both.
    this.run(
      this.withRiskProof((proof) =>
        hmAccount.accountBind(
          { action: VerifyCodeAction.accountBind, lang, ...request, ...proof },
          this.sessionHandler,
        ),
      ),
    );
  }
}
