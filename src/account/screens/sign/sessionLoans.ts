import { requestCaptcha } from '../../risk/requestCaptcha';
import { requestGtCaptcha } from '../../risk/requestGtCaptcha';
import { requestHCaptcha } from '../../risk/requestHCaptcha';
import { requestReCaptcha } from '../../risk/requestReCaptcha';
import type { SessionParams } from '../../verification/SessionParams';
import { lentToSession } from '../../verification/lentToSession';

/** What a session needs of the app, with the checks whether a person is at work. */
export const sessionLoans = (): SessionParams => ({
  ...lentToSession(),
  requestCaptcha,
  requestGtCaptcha,
  requestHCaptcha,
  requestReCaptcha,
});
