import { requestCaptcha } from '@/account/risk/requestCaptcha';
import { requestGtCaptcha } from '@/account/risk/requestGtCaptcha';
import { requestHCaptcha } from '@/account/risk/requestHCaptcha';
import { requestReCaptcha } from '@/account/risk/requestReCaptcha';
import { baseSessionDependencies } from '@/account/verification/baseSessionDependencies';
import type { SessionParams } from '@/account/verification/SessionParams';

/** Dependencies of a session, including captchas. Pages with a progress indicator use `dependenciesWithIndicator`. */
export const sessionDependencies = (): SessionParams => ({
  ...baseSessionDependencies(),
  requestCaptcha,
  requestGtCaptcha,
  requestHCaptcha,
  requestReCaptcha,
});
