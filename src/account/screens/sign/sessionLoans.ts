import { requestCaptcha } from '@/account/risk/requestCaptcha';
import { requestGtCaptcha } from '@/account/risk/requestGtCaptcha';
import { requestHCaptcha } from '@/account/risk/requestHCaptcha';
import { requestReCaptcha } from '@/account/risk/requestReCaptcha';
import { lentToSession } from '@/account/verification/lentToSession';
import type { SessionParams } from '@/account/verification/SessionParams';

/** What a session needs of the app, with the checks whether a person is at work. */
export const sessionLoans = (): SessionParams => ({
  ...lentToSession(),
  requestCaptcha,
  requestGtCaptcha,
  requestHCaptcha,
  requestReCaptcha,
});
