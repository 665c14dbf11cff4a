import { lazy, Suspense } from 'react';
import { Observable } from 'rxjs';
import { showOverlay } from '@/component/overlay/overlays';

/** The dialog in place of a captcha service, loaded when it is first shown. */
export const SandboxCaptcha = lazy(() => import('../views/captcha/SandboxCaptchaDialog'));

/** Asks in place of a captcha service that the build lacks. A user who says no makes it fail. */
export const askSandboxCaptcha = (): Observable<void> =>
  new Observable((subscriber) => {
    const pass = () => {
      subscriber.next();
      subscriber.complete();
    };
    const { destroy } = showOverlay(() => (
      <Suspense>
        <SandboxCaptcha onPass={pass} onCancel={() => subscriber.error(new Error('cancel'))} />
      </Suspense>
    ));
    return destroy;
  });
