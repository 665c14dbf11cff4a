/*
 * Runs a sign-in request that carries the device's passkey and biometric details along with the
 * risk proof. `start` translates the camel-case session parameters into the server's snake-case
 * fields.
 */
import { AccountSession } from '../AccountSession';
import type { SessionParams } from '../SessionParams';
import { VerifyCodeAction } from '../vocabulary/VerifyCodeAction';
import { codeKindOf } from './codeKind';

/** Signs a user in. */
export class SignInSession extends AccountSession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.login);
  }

  /**
   * `keepLoginState` is sent even when the caller omits it, then as `false`.
   */
  start(account: string, keepLoginState = false) {
    this.account = account;
    this.verifyCodeType = codeKindOf(account);
    const { hmAccount, host, lang, biometricKeyMd5, enablePasskey, passkeySupport } = this.params;
    const request = {
      account,
      keep_login_state: keepLoginState,
      host,
      lang,
      biometric_key_md5: biometricKeyMd5,
      enable_passkey: enablePasskey,
      passkey_support: passkeySupport,
    };
    // The proof is spread last, so its fields win over those of `request`.
    this.run(this.withRiskProof((proof) => hmAccount.login({ ...request, ...proof }, this.sessionHandler)));
  }
}
