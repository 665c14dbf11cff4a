import { switchMap } from 'rxjs';
import { Constants } from '@/platform/constants';
import { AccountService } from '../client/AccountService';
import { requestReCaptcha } from '../risk/requestReCaptcha';

/** Has the account service judge, unseen, whether a person is at work. Nothing waits for it. */
export const reportReCaptchaAssessment = (action: string, ex_action: string) => {
  requestReCaptcha({ siteKey: Constants.getRecaptchaSiteKey(), action })
    .pipe(switchMap(({ captcha_token }) => AccountService.recaptchaAssessment({ captcha_token, ex_action })))
    .subscribe({ error: () => {} });
};
