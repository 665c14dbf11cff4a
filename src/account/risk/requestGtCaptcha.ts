import { catchError, defer, type Observable, throwError } from 'rxjs';
import { personDoubted } from '@/account/errors/accountFailure';
import { themeSlice } from '@/base/theme/themeSlice';
import { Log } from '@/network/log/Log';
import { Constants } from '@/platform/build/constants';
import type { CaptchaFields } from './CaptchaFields';
import { getGeeTestAuth } from './getGeeTestAuth';

interface GtCaptchaRequest {
  captchaId: string;
  riskType: string;
  /** Not read: the challenge speaks the app's language. */
  lang?: string;
}

/** Shows the captcha of an id. Every failure ends in the same words and code; the log keeps the cause. */
export const requestGtCaptcha = ({ captchaId, riskType }: GtCaptchaRequest): Observable<CaptchaFields> =>
  defer(() => {
    if (!captchaId) throw new Error('验证码ID不能为空');
    const lang = Constants.locale === 'zh-CN' ? 'zh_CN' : Constants.locale;
    return getGeeTestAuth({ gt: captchaId, risk_type: riskType, lang, theme: themeSlice.read().name });
  }).pipe(
    catchError((error: unknown) => {
      // It is a text for the user already.
      if (typeof error === 'string') return throwError(() => error);
      Log.e('requestGtCaptcha error', error);
      const failure = new Error('验证码请求失败', { cause: error });
      return throwError(() => Object.assign(failure, { code: personDoubted }));
    }),
  );
