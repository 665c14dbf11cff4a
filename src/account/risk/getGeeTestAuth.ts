import { defer, map, type Observable } from 'rxjs';
import { getCaptchaModule } from '@/platform/proof/captchaModule';
import { askSandboxCaptcha } from './askSandboxCaptcha';
import type { CaptchaFields } from './CaptchaFields';

const sandboxResult: CaptchaFields = {
  geetest_challenge: 'sandbox',
  geetest_seccode: 'sandbox',
  geetest_validate: 'sandbox',
};

/**
 * Opens the challenge of the captcha service, and emits the proof that the user solved it. Builds without the service's module
 * open the sandbox's captcha instead, which fails in releases.
 */
export const getGeeTestAuth = (request: CaptchaFields): Observable<CaptchaFields> =>
  defer(
    () => getCaptchaModule()?.getGeeTestAuth(request) ?? askSandboxCaptcha().pipe(map(() => sandboxResult)),
  );
