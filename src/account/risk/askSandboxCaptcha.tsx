import { lazy, Suspense } from 'react';
import { Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { showOverlay } from '@/component/overlay/overlays';
import { isSandboxed } from '@/platform/build/isSandboxed';

/** Throws an error text in releases, where the sandbox's captcha must not replace a real one. */
export const requireSandbox = () => {
  if (!isSandboxed()) throw $st('check_not_here');
};

/** Replaces the captcha service in the sandbox. */
export const SandboxCaptcha = lazy(() => import('@/account/views/captcha/SandboxCaptchaDialog'));

/** Shows the sandbox's captcha, for builds without a captcha service. Fails if the user cancels, and in releases. */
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
