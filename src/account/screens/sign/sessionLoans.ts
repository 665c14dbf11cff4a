import { requestCaptcha } from '@/account/risk/requestCaptcha';
import { requestGtCaptcha } from '@/account/risk/requestGtCaptcha';
import { requestHCaptcha } from '@/account/risk/requestHCaptcha';
import { requestReCaptcha } from '@/account/risk/requestReCaptcha';
import { lentToSession } from '@/account/verification/lentToSession';
import type { SessionParams } from '@/account/verification/SessionParams';

/** Dependencies of a session, including captchas. */
export const sessionLoans = (): SessionParams => ({
  ...lentToSession(),
  requestCaptcha,
  requestGtCaptcha,
  requestHCaptcha,
  requestReCaptcha,
});
