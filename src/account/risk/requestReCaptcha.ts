import { defer, type Observable } from 'rxjs';
import { Log } from '@/network/log/Log';
import { type EventParams, putLongString, report } from '@/network/report/analytics';
import { getCaptchaModule } from '@/platform/proof/captchaModule';

interface ReCaptchaRequest {
  siteKey: string;
  /** The user's action, as named in the service's rules. */
  action: string;
  /** `lang` and `keyType` have no effect. */
  lang?: string;
  keyType?: string;
}

/** Milliseconds. */
const timeout = 5000;

const requestToken = async ({ siteKey, action }: ReCaptchaRequest): Promise<string> => {
  const captchaModule = getCaptchaModule();
  if (!captchaModule) throw new Error('This build has no reCAPTCHA client');
  await captchaModule.initReCaptcha(siteKey, timeout);
  return await captchaModule.executeReCaptcha(action, timeout);
};

const reportFailure = (error: unknown) => {
  Log.e('requestReCaptcha error', error);
  const { name, message } = error instanceof Error ? error : { name: '', message: String(error) };
  const params: EventParams = { value1: name };
  putLongString(params, 'message', message);
  report('recaptcha_error', params);
};

/**
 * Scores the user without interaction. If the service fails, emits "Limited access" as token, and the server decides whether the
 * user may continue. `onStart` is called on subscription, before the request.
 */
export const requestReCaptcha = (
  request: ReCaptchaRequest,
  onStart?: () => void,
): Observable<{ captcha_token: string }> =>
  defer(async () => {
    onStart?.();
    try {
      const captcha_token = await requestToken(request);
      report('captcha_token_length', { value: captcha_token.length });
      return { captcha_token };
    } catch (error) {
      reportFailure(error);
      return { captcha_token: 'Limited access' };
    }
  });
