import { useCallback, useEffect, useLayoutEffect, useState } from 'react';
import type { Observable } from 'rxjs';
import { useProof } from '@/account/verification/useProof';
import { usePageActive } from '@/base/activity/usePageActive';
import { showErrorToast } from '@/component/toast/toast';
import { hideScreen } from '@/platform/proof/privateScreen';

/** The pages of a proof close only after its end. */
const timeToReturn = 1500;

/**
 * What only the page in front may know:
 *
 *     const { secret, isBusy, reveal, forget } = useSecret<CardDetails>();
 *     reveal(askCardDetails(card));
 *
 * It is gone as soon as the page or the app is left, and nobody else ever holds it.
 */
export const useSecret = <Secret>() => {
  const isActive = usePageActive();
  const { isBusy, prove } = useProof();
  const [secret, setSecret] = useState<Secret>();
  const forget = useCallback(() => setSecret(undefined), []);

  const isKnown = secret !== undefined;
  useEffect(() => (isKnown ? hideScreen() : undefined), [isKnown]);
  useEffect(() => (isActive ? forget : undefined), [isActive, forget]);
  useLayoutEffect(() => {
    if (isActive || secret === undefined) return undefined;
    const since = Date.now();
    const waiting = setTimeout(forget, timeToReturn);
    return () => {
      clearTimeout(waiting);
      // Timers stand still while the app is in the background.
      if (Date.now() - since > timeToReturn) forget();
    };
  }, [isActive, secret, forget]);

  return {
    secret: isActive ? secret : undefined,
    isBusy,
    reveal: (asked: Observable<Secret>) => prove(asked, { next: setSecret, error: showErrorToast }),
    forget,
  };
};
