import { requestCaptcha } from '@/account/risk/requestCaptcha';
import { requestGtCaptcha } from '@/account/risk/requestGtCaptcha';
import { requestHCaptcha } from '@/account/risk/requestHCaptcha';
import { requestReCaptcha } from '@/account/risk/requestReCaptcha';
import { baseSessionDependencies } from '@/account/verification/baseSessionDependencies';
import type { SessionParams } from '@/account/verification/SessionParams';

/**
 * Dependencies of a session, such as a sign-in, including captchas. Pages with a progress indicator use
 * `dependenciesWithIndicator`, which hides it while a captcha is open.
 */
export const sessionDependencies = (): SessionParams => ({
  ...baseSessionDependencies(),
  requestCaptcha,
  requestGtCaptcha,
  requestHCaptcha,
  requestReCaptcha,
});
