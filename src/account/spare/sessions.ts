// Spare: supported by the servers, but not used by any page at present.

import { use, useEffect } from 'react';
import { map, of, switchMap } from 'rxjs';
import { AccountService, hasAuthenticator } from '@/account/client/AccountService';
import { readToken, requestOf } from '@/account/kyc/requests';
import { requestReCaptcha } from '@/account/risk/requestReCaptcha';
import { type AccountRequest, sessionOf } from '@/account/verification/accountSessions';
import { DeviceInfoContext } from '@/account/verification/DeviceInfoContext';
import type { SessionParams } from '@/account/verification/SessionParams';
import { BasePasskeySession } from '@/account/verification/transactions/keySessions';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { useLocale } from '@/base/texts/translate';
import { Network } from '@/network/request/Network';
import { Constants } from '@/platform/build/constants';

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

/** The token for the identity verification that is required before resetting the authenticator. */
export const getResetOtpSumsubToken = () =>
  Network.get(requestOf('/user/get_resetotp_sumsub_token')).pipe(map(readToken));

/** Runs an invisible captcha and reports its result to the account service. Nothing waits for it. */
export const reportReCaptchaAssessment = (action: string, ex_action: string) => {
  requestReCaptcha({ siteKey: Constants.getRecaptchaSiteKey(), action })
    .pipe(switchMap(({ captcha_token }) => AccountService.recaptchaAssessment({ captcha_token, ex_action })))
    .subscribe({ error: () => {} });
};

const riskData = { calcEnvSign: () => of(0), calcEnvData: () => of('') };

/** Replaces the functions for device data and signatures in forms that send neither. */
export const useRiskControlData = () => riskData;

/**
 * The device data that the servers show to users, or undefined while loading. `requestVerification` passes the same data to its
 * sessions.
 */
export const useAppDeviceInfo = () => {
  const { data, fetchDeviceInfo: load } = use(DeviceInfoContext);
  const locale = useLocale();
  useEffect(() => load(locale), [locale, load]);
  return data;
};
