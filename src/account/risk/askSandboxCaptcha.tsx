import { lazy, Suspense } from 'react';
import { Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { showOverlay } from '@/component/overlay/overlays';
import { isSandboxed } from '@/platform/build/isSandboxed';

/** What a release can't have checked, it says so of. Nobody's own word is a check. */
export const requireSandbox = () => {
  if (!isSandboxed()) throw $st('check_not_here');
};

/** The dialog in place of a captcha service, loaded when it is first shown. */
export const SandboxCaptcha = lazy(() => import('@/account/views/captcha/SandboxCaptchaDialog'));

/** Asks in place of a captcha service that the build lacks. A user who says no makes it fail, and so does a release. */
export const askSandboxCaptcha = (): Observable<void> =>
  new Observable((subscriber) => {
    requireSandbox();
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
