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
  e_key: '';
}

const HCaptchaView = lazy(() => import('@/account/views/captcha/HCaptchaView'));

const failures = new Set(['cancel', 'error', 'expired']);

/** Cancels the open captcha, as only one can be shown. */
let cancelOpenCaptcha: ((data: string) => void) | undefined;

/** Shows the captcha widget above all pages. */
export const hCaptchaRequest = (
  { siteKey, lang = Constants.locale }: HCaptchaRequest,
  loadingColor = '#FF4F29',
): Observable<HCaptchaResult> =>
  new Observable((subscriber) => {
    // Without the captcha service, the view shows the sandbox's own captcha, which releases don't allow.
    if (!CaptchaWidget) requireSandbox();
    const handleMessage = (data: string) => {
      if (!data) return;
      if (failures.has(data)) subscriber.error({ code: -10, message: `HCaptcha ${data}` });
      else {
        subscriber.next({ captcha_token: data, e_key: '' });
        subscriber.complete();
      }
    };
    cancelOpenCaptcha?.('cancel');
    cancelOpenCaptcha = handleMessage;
    const { destroy } = showOverlay(() => (
      <Suspense>
        <HCaptchaView siteKey={siteKey} lang={lang} loadingColor={loadingColor} onMessage={handleMessage} />
      </Suspense>
    ));
    return () => {
      destroy();
      if (cancelOpenCaptcha === handleMessage) cancelOpenCaptcha = undefined;
    };
  });
