import { defer, map, type Observable } from 'rxjs';
import { captchaFailed } from '@/account/errors/accountFailure';
import { isRecord } from '@/network/values';
import type { CaptchaResult, SessionParams } from './SessionParams';
import type { StepAnswer, StepData } from './StepRequest';

type CaptchaParams = Pick<
  SessionParams,
  'lang' | 'requestCaptcha' | 'requestGtCaptcha' | 'requestHCaptcha' | 'requestReCaptcha'
>;

/** Parses the server's data. The error has a code, so that users read it in their language. */
const parseCaptchaData = (captchaData: string): unknown => {
  let data: unknown;
  try {
    data = JSON.parse(captchaData);
  } catch {
    // Reported below, like empty data.
  }
  if (!data) throw Object.assign(new Error(`captchaData is wrong: ${captchaData}`), { code: captchaFailed });
  return data;
};

/** Shows a captcha. `captchaData`: its description by the server, a JSON text. */
export const showCaptcha = (params: CaptchaParams, captchaData: string): Observable<CaptchaResult> =>
  defer(() => {
    const { requestGtCaptcha, requestCaptcha, lang } = params;
    const data = parseCaptchaData(captchaData);
    if (requestGtCaptcha) {
      const { gt, risk_type } = isRecord(data) ? data : {};
      return requestGtCaptcha({ captchaId: String(gt ?? ''), riskType: String(risk_type ?? ''), lang });
    }
    if (requestCaptcha) return requestCaptcha(captchaData);
    throw new Error('AccountSession requestGtCaptcha not config');
  });

type CaptchaAnswer = (params: CaptchaParams, data: StepData, action: string) => Observable<StepAnswer>;

/** Captchas by their names in the service's list of required credentials. Each shows one, and returns the fields to send. */
export const captchaAnswers: Partial<Record<string, CaptchaAnswer>> = {
  captcha: (params, { captcha_data }) =>
    showCaptcha(params, String(captcha_data)).pipe(map((result) => ({ captcha_data: result }))),
  hcaptcha: ({ requestHCaptcha, lang }, { site_key }) => {
    if (!requestHCaptcha) throw new Error('AccountSession requestHCaptcha not config');
    return requestHCaptcha({ siteKey: String(site_key), lang });
  },
  recaptcha: ({ requestReCaptcha }, { site_key }, action) => {
    if (!requestReCaptcha) throw new Error('AccountSession requestReCaptcha not config');
    return requestReCaptcha({ siteKey: String(site_key), action });
  },
};
