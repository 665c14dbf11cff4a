// Spare: part of this area's interface, but no page uses it at present. The servers still support these requests.

import { of, switchMap } from 'rxjs';
import { AccountService } from '@/account/client/AccountService';
import { requestReCaptcha } from '@/account/risk/requestReCaptcha';
import { Constants } from '@/platform/build/constants';

/** Runs an invisible captcha and reports its result to the account service. Nothing waits for it. */
export const reportReCaptchaAssessment = (action: string, ex_action: string) => {
  requestReCaptcha({ siteKey: Constants.getRecaptchaSiteKey(), action })
    .pipe(switchMap(({ captcha_token }) => AccountService.recaptchaAssessment({ captcha_token, ex_action })))
    .subscribe({ error: () => {} });
};

const emptyRiskData = { calcEnvSign: () => of(0), calcEnvData: () => of('') };

/**
 * The functions by which a session gets its risk data (see `SessionParams`), as placeholders with empty results. Not a hook, despite
 * its name.
 */
export const useRiskControlData = () => emptyRiskData;
