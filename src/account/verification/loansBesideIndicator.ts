import { defer, type Observable, tap } from 'rxjs';
import { requestCaptcha } from '@/account/risk/requestCaptcha';
import { requestGtCaptcha } from '@/account/risk/requestGtCaptcha';
import { requestHCaptcha } from '@/account/risk/requestHCaptcha';
import { requestReCaptcha } from '@/account/risk/requestReCaptcha';
import { ProgressHud, ProgressHUDMaskType } from '@/component/progress/ProgressHud';
import { lentToSession } from './lentToSession';
import type { SessionParams } from './SessionParams';

/** A slow server must not keep the user on the page: its buttons stay within reach. */
export const showIndicator = () => ProgressHud.show(ProgressHUDMaskType.None);

/** The indicator makes room for a captcha, and comes back with the answer. */
const makeRoom =
  <Given extends unknown[], Answer>(ask: (...given: Given) => Observable<Answer>) =>
  (...given: Given) =>
    defer(() => {
      ProgressHud.dismiss();
      return ask(...given);
    }).pipe(tap(showIndicator));

/** What a session needs of the app while its page shows that it is at work. */
export const loansBesideIndicator = (): SessionParams => ({
  ...lentToSession(),
  requestCaptcha: makeRoom(requestCaptcha),
  requestGtCaptcha: makeRoom(requestGtCaptcha),
  requestHCaptcha: makeRoom(requestHCaptcha),
  requestReCaptcha: makeRoom(requestReCaptcha),
});
