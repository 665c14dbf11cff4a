import { defer, type Observable, tap } from 'rxjs';
import { requestCaptcha } from '@/account/risk/requestCaptcha';
import { requestGtCaptcha } from '@/account/risk/requestGtCaptcha';
import { requestHCaptcha } from '@/account/risk/requestHCaptcha';
import { requestReCaptcha } from '@/account/risk/requestReCaptcha';
import { ProgressHud, ProgressHUDMaskType } from '@/component/progress/ProgressHud';
import { baseSessionDependencies } from './baseSessionDependencies';
import type { SessionParams } from './SessionParams';

/** Doesn't block the page, so that the user can leave it while the server is slow. */
export const showPassiveIndicator = () => ProgressHud.show(ProgressHUDMaskType.None);

/** Hides the progress indicator while a captcha is open, and shows it again after a result. */
const withoutIndicator =
  <Args extends unknown[], Result>(requestCaptchaResult: (...args: Args) => Observable<Result>) =>
  (...args: Args) =>
    defer(() => {
      ProgressHud.dismiss();
      return requestCaptchaResult(...args);
    }).pipe(tap(showPassiveIndicator));

/** Dependencies of a verification session on a page with a progress indicator. */
export const dependenciesWithIndicator = (): SessionParams => ({
  ...baseSessionDependencies(),
  requestCaptcha: withoutIndicator(requestCaptcha),
  requestGtCaptcha: withoutIndicator(requestGtCaptcha),
  requestHCaptcha: withoutIndicator(requestHCaptcha),
  requestReCaptcha: withoutIndicator(requestReCaptcha),
});
