import { defer, from, map, type Observable } from 'rxjs';
import { themeSlice } from '@/base/theme/themeSlice';
import { Constants } from '@/platform/build/constants';
import { getCaptchaModule } from '@/platform/proof/captchaModule';
import { type HCaptchaRequest, type HCaptchaResult, hCaptchaRequest } from './hCaptchaRequest';

/** Shows the captcha of a site key: with the phone's own part on Android, else as a widget above the app. */
export const requestHCaptcha = (request: HCaptchaRequest, onStart?: () => void): Observable<HCaptchaResult> =>
  defer(() => {
    onStart?.();
    const { name: theme, velkor } = themeSlice.read();
    const module = Constants.isAndroid ? getCaptchaModule() : undefined;
    if (!module) return hCaptchaRequest(request, velkor);
    const asked = module.getHCaptchaAuth({ ...request, lang: request.lang ?? Constants.locale, theme });
    return from(asked).pipe(
      map((result) => ({ ...result, captcha_token: String(result.captcha_token ?? ''), e_key: '' as const })),
    );
  });
