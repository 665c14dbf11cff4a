import { catchError, defer, type Observable, of, throwError } from 'rxjs';
import { themeSlice } from '@/base/theme/themeSlice';
import { report } from '@/network/report/analytics';
import { isRecord } from '@/network/values';
import { Constants } from '@/platform/build/constants';
import type { CaptchaFields } from './CaptchaFields';
import { getGeeTestAuth } from './getGeeTestAuth';

/** Language codes of the captcha service. All other languages use English. */
const languages: Partial<Record<string, string>> = {
  'zh-CN': 'zho',
  'zh-TW': 'zho-tw',
  ja: 'jpn',
  id: 'ind',
  ko: 'kor',
  ru: 'rus',
  ar: 'ara',
  fr: 'fra',
  de: 'deu',
};

const emptyResult: CaptchaFields = { geetest_challenge: '', geetest_seccode: '', geetest_validate: '' };

const describeError = (error: unknown) => (isRecord(error) && (error.name || error.message)) || error;

/**
 * Shows the captcha from the server's JSON data. If the service fails, returns an empty result, and the server decides whether
 * the user may continue. Throws at once if the data isn't JSON. `onStart` is called just before the challenge opens.
 */
export const requestCaptcha = (captchaData: string, onStart?: () => void): Observable<CaptchaFields> => {
  const data: unknown = JSON.parse(captchaData);
  if (!data) return throwError(() => `captchaData is wrong: ${captchaData}`);
  return defer(() => {
    const request = {
      ...(isRecord(data) && data),
      lang: languages[Constants.locale] ?? 'eng',
      theme: themeSlice.read().name,
    };
    onStart?.();
    return getGeeTestAuth(request);
  }).pipe(
    catchError((error: unknown) => {
      report('captcha_error', { value: describeError(error) });
      return of(emptyResult);
    }),
  );
};
