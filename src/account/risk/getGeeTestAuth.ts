import { defer, map, type Observable } from 'rxjs';
import { getCaptchaModule } from '@/platform/proof/captchaModule';
import { askSandboxCaptcha } from './askSandboxCaptcha';
import type { CaptchaFields } from './CaptchaFields';

const sandboxResult: CaptchaFields = {
  geetest_challenge: 'sandbox',
  geetest_seccode: 'sandbox',
  geetest_validate: 'sandbox',
};

/** Opens the challenge of the captcha service. Builds without one open the sandbox's, which fails in releases. */
export const getGeeTestAuth = (request: CaptchaFields): Observable<CaptchaFields> =>
  defer(
    () => getCaptchaModule()?.getGeeTestAuth(request) ?? askSandboxCaptcha().pipe(map(() => sandboxResult)),
  );
