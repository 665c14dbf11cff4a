// Spare: part of this area's interface, but no page uses it at present. The servers still support these requests.

import { use, useEffect } from 'react';
import { hasAuthenticator } from '@/account/client/AccountService';
import { type AccountRequest, sessionOf } from '@/account/verification/accountSessions';
import { DeviceInfoContext } from '@/account/verification/DeviceInfoContext';
import type { SessionParams } from '@/account/verification/SessionParams';
import { BasePasskeySession } from '@/account/verification/transactions/keySessions';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { useLocale } from '@/base/texts/translate';

/** Removes a phone number or e-mail address that the user has lost. Codes are sent to the remaining ones. */
export class ResetSecurityAccount extends sessionOf({
  action: VerifyCodeAction.reset_security_account,
  operation: 'resetSecurityAccount',
  hasOtherCodes: true,
  isIrreversible: true,
  request: ({ lang }, account: string) => ({ account, lang }),
}) {}

/** Verifies the phone number or e-mail address for the identity verification. */
export class VerifySession extends sessionOf({
  action: VerifyCodeAction.kyc,
  operation: 'verifyAccount',
  needsNoRiskData: true,
  request: ({ lang }, request: AccountRequest) => ({ lang, ...request }),
}) {}

/** Links an authenticator app, after the existing verification methods are confirmed. */
export class BindOtpSessionV3 extends BasePasskeySession {
  constructor(params: SessionParams) {
    super(params, VerifyCodeAction.bind_otp);
  }

  /** `txnId`: an earlier transaction to continue. `ext`: "other" asks the server not to require a passkey or device key. */
  start(username: string, txnId?: string, ext?: string) {
    const { hmAccount } = this.params;
    this.startSession(
      ({ txn_id }) =>
        this.runChange(
          this.withRiskData((riskData) =>
            hmAccount.bindOTPV3({ username, txn_id, ...riskData }, this.sessionHandler),
          ),
          // Called after a lost response, to find out whether the app was linked.
          hasAuthenticator,
        ),
      txnId,
      ext,
    );
  }
}

/** Device data for sessions, which the servers show to users. Undefined while loading. */
export const useAppDeviceInfo = () => {
  const { data, fetchDeviceInfo: load } = use(DeviceInfoContext);
  const locale = useLocale();
  useEffect(() => load(locale), [locale, load]);
  return data;
};
