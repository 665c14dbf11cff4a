import { defer, map, type Observable } from 'rxjs';
import { getCaptchaModule } from '@/platform/proof/captchaModule';
import { askSandboxCaptcha } from './askSandboxCaptcha';
import type { CaptchaFields } from './CaptchaFields';

const passed: CaptchaFields = {
  geetest_challenge: 'sandbox',
  geetest_seccode: 'sandbox',
  geetest_validate: 'sandbox',
};

/** Opens the challenge of the service, or of the sandbox in a build that is made for it. */
export const getGeeTestAuth = (request: CaptchaFields): Observable<CaptchaFields> =>
  defer(() => getCaptchaModule()?.getGeeTestAuth(request) ?? askSandboxCaptcha().pipe(map(() => passed)));
