/*
 * Runs the request that registers an account, and marks the session as a sign-up for the base
 * class.
 */
import { AccountSession } from '../AccountSession';
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';
import type { AccountRequest } from './AccountRequest';
import { codeKindOfType } from './codeKind';

/** Opens an account. */
export class SignUpSession extends AccountSession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.register);
    this.isSignUp = true;
  }

  start(request: AccountRequest) {
    this.account = request.account;
    this.verifyCodeType = codeKindOfType(request.account_type);
    const { hmAccount, lang, host } = this.params;
    // Takes two named fields from the proof instead of spreading it. `bzdata` comes after
    // `request`, so the screen can't replace it, while `calcEnvSign`, `lang` and `host` can be
    // replaced.
    this.run(
      this.withRiskProof(({ bzdata, calcEnvSign }) =>
        hmAccount.register({ calcEnvSign, lang, host, ...request, bzdata }, this.sessionHandler),
      ),
    );
  }
}
