import { defer, from, map, type Observable } from 'rxjs';
import { themeSlice } from '@/base/theme/themeSlice';
import { Constants } from '@/platform/build/constants';
import { getCaptchaModule } from '@/platform/proof/captchaModule';
import { type HCaptchaRequest, type HCaptchaResult, hCaptchaRequest } from './hCaptchaRequest';

/** Shows a captcha by its site key: a native one on Android, and a widget otherwise. */
export const requestHCaptcha = (request: HCaptchaRequest, onStart?: () => void): Observable<HCaptchaResult> =>
  defer(() => {
    onStart?.();
    const { name: theme, velkor } = themeSlice.read();
    const module = Constants.isAndroid ? getCaptchaModule() : undefined;
    if (!module) return hCaptchaRequest(request, velkor);
    const captchaAnswer = module.getHCaptchaAuth({
      ...request,
      lang: request.lang ?? Constants.locale,
      theme,
    });
    return from(captchaAnswer).pipe(
      map((result) => ({ ...result, captcha_token: String(result.captcha_token ?? ''), e_key: '' as const })),
    );
  });
