import { useCallback, useEffect, useLayoutEffect, useState } from 'react';
import type { Observable } from 'rxjs';
import { useVerification } from '@/account/verification/useVerification';
import { usePageActive } from '@/base/activity/usePageActive';
import { showErrorToast } from '@/component/toast/toast';
import { preventScreenCapture } from '@/platform/proof/privateScreen';

/** Milliseconds for which a secret is kept if it arrives on a hidden page, as the pages of the verification are still closing. */
const returnTimeout = 1500;

/**
 * Holds a secret for as long as its page is visible:
 *
 *     const { secret, isBusy, reveal, forget } = useSecret<CardDetails>();
 *     reveal(requestCardDetails(card));
 *
 * The request includes the verification of the user. The secret is cleared when the user leaves the page or the app.
 */
export const useSecret = <Secret>() => {
  const isActive = usePageActive();
  const { isBusy, runVerification } = useVerification();
  const [secret, setSecret] = useState<Secret>();
  const forget = useCallback(() => setSecret(undefined), []);

  const hasSecret = secret !== undefined;
  useEffect(() => (hasSecret ? preventScreenCapture() : undefined), [hasSecret]);
  // Runs as a cleanup, when the user leaves the page or the app.
  useEffect(() => (isActive ? forget : undefined), [isActive, forget]);
  // A secret can arrive while the pages of the verification still cover this one.
  useLayoutEffect(() => {
    if (isActive || secret === undefined) return undefined;
    const hiddenSince = Date.now();
    const timer = setTimeout(forget, returnTimeout);
    return () => {
      clearTimeout(timer);
      // Timers are suspended while the app is in the background.
      if (Date.now() - hiddenSince > returnTimeout) forget();
    };
  }, [isActive, secret, forget]);

  return {
    secret: isActive ? secret : undefined,
    isBusy,
    reveal: (request: Observable<Secret>) =>
      runVerification(request, { next: setSecret, error: showErrorToast }),
    forget,
  };
};
