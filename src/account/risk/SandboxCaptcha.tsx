import { lazy } from 'react';

/** The dialog in place of a captcha service, loaded when it is first shown. */
export const SandboxCaptcha = lazy(() => import('./SandboxCaptchaDialog'));
