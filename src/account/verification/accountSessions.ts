import { defer, type ObservableInput } from 'rxjs';
import { hasAuthenticator } from '@/account/client/AccountService';
import { AccountType } from '@/account/client/AccountType';
import type { HMAccount } from '@/account/client/HMAccount';
import type { SessionAnswer, SessionHandler } from '@/account/protocol/SessionStep';
import { AccountSession } from './AccountSession';
import type { SessionParams } from './SessionParams';
import { VerifyCodeAction } from './vocabulary/VerifyCodeAction';
import { VerifyType } from './vocabulary/VerifyType';

// Each class below is for one sensitive operation of the account, such as signing in or removing a phone number. Its instances are
// single attempts: `start` sends the request, and the session then asks the user for the codes and passwords that the server wants.

/** Parameters of an account operation. Further fields are sent unchanged. */
export interface AccountRequest extends SessionAnswer {
  account: string;
  account_type?: string;
}

/** Names of the account client's methods that can ask for verification: those with a request and a `SessionHandler`. */
type Operation = {
  [Name in keyof HMAccount]: HMAccount[Name] extends (
    request: SessionAnswer,
    handler: SessionHandler,
  ) => Promise<unknown>
    ? Name
    : never;
}[keyof HMAccount];

interface SessionOptions<Args extends unknown[]> {
  action: VerifyCodeAction;
  /** Method of the account client. */
  operation: Operation;
  /**
   * Returns the parameters of the request. Binding and unbinding an address and closing the account use the same endpoint, which
   * selects the operation by the parameter `action`.
   */
  request: (sessionParams: SessionParams, ...args: Args) => AccountRequest;
  /** The server sends codes to other or all addresses of the account, not just to `account`: `verifyCodeType` stays undefined. */
  hasOtherCodes?: boolean;
  /** The server requires no risk data for this operation. */
  needsNoRiskData?: boolean;
  /**
   * If the user leaves while the server processes the last answer, the session continues and reports the result. Set this for changes
   * of an account that can't be undone. Sign-ins, sign-ups and new passwords are cancelled instead: the user must not be signed in
   * after leaving, and the next sign-in shows whether they have succeeded.
   */
  isIrreversible?: boolean;
  /** Whether the operation has succeeded. Called after a lost response; without it, the outcome is reported as unknown. */
  hasSucceeded?: (hmAccount: HMAccount, request: AccountRequest) => ObservableInput<boolean>;
}

/** Whether the account has an address of this type. It can have only one of each. */
const hasAddress = async (hmAccount: HMAccount, { account_type }: AccountRequest) =>
  (await hmAccount.getUserInfo()).accounts.some((existing) => existing.account_type === account_type);

/** An "@" at the start belongs to a user name, not to an email address. */
const codeTypeOf = ({ account, account_type }: AccountRequest) => {
  const isEmail = account_type ? account_type === AccountType.email : account.includes('@', 1);
  return isEmail ? VerifyType.email_code : VerifyType.sms_code;
};

/** Creates the session class of an operation. The arguments of `start` are passed on to `request`. */
export const sessionOf = <Args extends unknown[]>(options: SessionOptions<Args>) =>
  class extends AccountSession {
    constructor(params: SessionParams) {
      super(params, options.action);
      this.cancellation.isIrreversible = options.isIrreversible ?? false;
    }

    start(...args: Args) {
      const { hmAccount } = this.params;
      const request = options.request(this.params, ...args);
      this.account = request.account;
      if (!options.hasOtherCodes) this.verifyCodeType = codeTypeOf(request);
      const send = (riskData = {}) =>
        hmAccount[options.operation]({ ...request, ...riskData }, this.sessionHandler);
      const result = options.needsNoRiskData ? defer(() => send()) : this.withRiskData(send);
      if (!options.isIrreversible) {
        this.run(result);
        return;
      }
      const { hasSucceeded } = options;
      const lookUpOutcome = hasSucceeded && (() => hasSucceeded(hmAccount, request));
      // The server changes nothing before the user has answered its first step.
      const canHaveSucceeded = () => this.cancellation.isActionRunning;
      this.run(this.runChange(result, lookUpOutcome, canHaveSucceeded));
    }
  };

export class SignInSession extends sessionOf({
  action: VerifyCodeAction.login,
  operation: 'login',
  request: (
    { host, lang, biometricKeyMd5, enablePasskey, passkeySupport },
    account: string,
    keepLoginState = false,
  ) => ({
    account,
    keep_login_state: keepLoginState,
    host,
    lang,
    biometric_key_md5: biometricKeyMd5,
    enable_passkey: enablePasskey,
    passkey_support: passkeySupport,
  }),
}) {}

export class SignUpSession extends sessionOf({
  action: VerifyCodeAction.register,
  operation: 'register',
  request: ({ lang, host }, request: AccountRequest) => ({ lang, host, ...request }),
}) {
  override isSignUp = true;
}

/** Resets a forgotten password. */
export class ResetPasswordSession extends sessionOf({
  action: VerifyCodeAction.forgetPassword,
  operation: 'forgetPassword',
  request: ({ lang }, account: string) => ({ account, lang }),
}) {}

/** Adds an email address to an account with a phone number, or the other way round. */
export class BindAccountSession extends sessionOf({
  action: VerifyCodeAction.accountBind,
  operation: 'accountBind',
  isIrreversible: true,
  hasSucceeded: hasAddress,
  request: ({ lang }, request: AccountRequest) => ({
    action: VerifyCodeAction.accountBind,
    lang,
    ...request,
  }),
}) {}

/** Removes a phone number or email address from the account. */
export class AccountUnBindSession extends sessionOf({
  action: VerifyCodeAction.account_unbind,
  operation: 'unbindAccount',
  isIrreversible: true,
  hasSucceeded: async (...lookupArgs) => !(await hasAddress(...lookupArgs)),
  request: ({ lang }, account: string, account_type: string) => ({
    action: VerifyCodeAction.account_unbind,
    account,
    account_type,
    lang,
  }),
}) {}

export class BindOtpSession extends sessionOf({
  action: VerifyCodeAction.bind_otp,
  operation: 'bindOTPV2',
  isIrreversible: true,
  hasSucceeded: hasAuthenticator,
  request: ({ lang }, account: string) => ({ account, lang }),
}) {
  /** The server requires the account as `username`. Some pages already add this field. */
  override handleVerifyData = (answer: SessionAnswer) => ({ username: this.account, ...answer });
}

/** Removes a lost authenticator from the account. */
export class ResetOtpSession extends sessionOf({
  action: VerifyCodeAction.reset_otp,
  operation: 'resetOtpV2',
  isIrreversible: true,
  request: ({ lang }, account: string) => ({ action: VerifyCodeAction.reset_otp, account, lang }),
}) {}

/** Closes the account permanently. */
export class AccountCloseSession extends sessionOf({
  action: VerifyCodeAction.close_user,
  operation: 'safeCloseAccount',
  hasOtherCodes: true,
  isIrreversible: true,
  // Closing the account ends all its sign-ins.
  hasSucceeded: async (hmAccount) => !(await hmAccount.isSignedIn()),
  request: ({ lang }, account: string) => ({ action: VerifyCodeAction.close_user, account, lang }),
}) {}
