import { catchError, defer, type Observable, throwError } from 'rxjs';
import { captchaFailed } from '@/account/errors/accountFailure';
import { themeSlice } from '@/base/theme/themeSlice';
import { Log } from '@/network/log/Log';
import { Constants } from '@/platform/build/constants';
import type { CaptchaFields } from './CaptchaFields';
import { getGeeTestAuth } from './getGeeTestAuth';

interface GtCaptchaRequest {
  captchaId: string;
  /** Kind of challenge, such as "slide". */
  riskType: string;
  /** Unused: the challenge always uses the app's language. */
  lang?: string;
}

/**
 * Shows a captcha by its id. Errors that are strings are passed on. All others get the same message and code, and their cause is
 * logged.
 */
export const requestGtCaptcha = ({ captchaId, riskType }: GtCaptchaRequest): Observable<CaptchaFields> =>
  defer(() => {
    // "The captcha id must not be empty"
    if (!captchaId) throw new Error('验证码ID不能为空');
    const lang = Constants.locale === 'zh-CN' ? 'zh_CN' : Constants.locale;
    return getGeeTestAuth({ gt: captchaId, risk_type: riskType, lang, theme: themeSlice.read().name });
  }).pipe(
    catchError((error: unknown) => {
      // These are already meant for the user.
      if (typeof error === 'string') return throwError(() => error);
      Log.e('requestGtCaptcha error', error);
      // "The captcha request failed"
      const failure = new Error('验证码请求失败', { cause: error });
      return throwError(() => Object.assign(failure, { code: captchaFailed }));
    }),
  );
