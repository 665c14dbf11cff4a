import { lazy, Suspense } from 'react';
import { Observable } from 'rxjs';
import { showOverlay } from '@/component/overlay/overlays';
import { Constants } from '@/platform/build/constants';
import { CaptchaWidget } from '@/platform/proof/captchaWidget';
import { requireSandbox } from './askSandboxCaptcha';

export interface HCaptchaRequest {
  siteKey: string;
  lang?: string;
}

export interface HCaptchaResult {
  [further: string]: unknown;
  captcha_token: string;
  /** Has to be empty for this captcha. */
  e_key: '';
}

const HCaptchaView = lazy(() => import('@/account/views/captcha/HCaptchaView'));

/** Messages of the widget after which there is no token. */
const failures = new Set(['cancel', 'error', 'expired']);

/** Message handler of the open captcha, to cancel it before the next one: only one can be shown. */
let sendToOpenCaptcha: ((data: string) => void) | undefined;

/** Shows the captcha widget above all pages. */
export const hCaptchaRequest = (
  { siteKey, lang = Constants.locale }: HCaptchaRequest,
  loadingColor = '#FF4F29',
): Observable<HCaptchaResult> =>
  new Observable((subscriber) => {
    // Without the captcha service, the view shows the sandbox's own captcha, which releases don't allow.
    if (!CaptchaWidget) requireSandbox();
    /** `data` is the token of the solved captcha, or one of `failures`. */
    const handleMessage = (data: string) => {
      if (!data) return;
      if (failures.has(data)) subscriber.error({ code: -10, message: `HCaptcha ${data}` });
      else {
        subscriber.next({ captcha_token: data, e_key: '' });
        subscriber.complete();
      }
    };
    sendToOpenCaptcha?.('cancel');
    sendToOpenCaptcha = handleMessage;
    const { destroy } = showOverlay(() => (
      <Suspense>
        <HCaptchaView siteKey={siteKey} lang={lang} loadingColor={loadingColor} onMessage={handleMessage} />
      </Suspense>
    ));
    return () => {
      destroy();
      if (sendToOpenCaptcha === handleMessage) sendToOpenCaptcha = undefined;
    };
  });
