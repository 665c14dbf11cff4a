import { defer, from, map, type Observable } from 'rxjs';
import { themeSlice } from '@/base/theme/themeSlice';
import { Constants } from '@/platform/build/constants';
import { getCaptchaModule } from '@/platform/proof/captchaModule';
import { type HCaptchaRequest, type HCaptchaResult, hCaptchaRequest } from './hCaptchaRequest';

/** Shows a captcha by its site key: a native one on Android if the build has it, and a widget otherwise. */
export const requestHCaptcha = (request: HCaptchaRequest, onStart?: () => void): Observable<HCaptchaResult> =>
  defer(() => {
    onStart?.();
    const { name: theme, velkor } = themeSlice.read();
    const captchaModule = Constants.isAndroid ? getCaptchaModule() : undefined;
    // The brand colour is used for the loading indicator.
    if (!captchaModule) return hCaptchaRequest(request, velkor);
    const nativeCaptcha = captchaModule.getHCaptchaAuth({
      ...request,
      lang: request.lang ?? Constants.locale,
      theme,
    });
    // The result is sent to the account service. Its `e_key` has to be empty for this captcha, but the native module may set one.
    return from(nativeCaptcha).pipe(
      map((result) => ({ ...result, captcha_token: String(result.captcha_token ?? ''), e_key: '' as const })),
    );
  });
