import { requestCaptcha } from '../../risk/requestCaptcha';
import { requestGtCaptcha } from '../../risk/requestGtCaptcha';
import { requestHCaptcha } from '../../risk/requestHCaptcha';
import { requestReCaptcha } from '../../risk/requestReCaptcha';
import type { SessionParams } from '../../verification/SessionParams';
import { lentToSession } from '../verify/lentToSession';

/** What a session of a guest needs of the app: they are asked more often whether they are a person. */
export const sessionLoans = (): SessionParams => ({
  ...lentToSession(),
  requestCaptcha,
  requestGtCaptcha,
  requestHCaptcha,
  requestReCaptcha,
});
