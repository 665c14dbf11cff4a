import { useState } from 'react';
import { finalize, type Observable, type Observer, type Subscription } from 'rxjs';
import { useSession } from './useSession';

/** `runVerification` runs a verification. It is cancelled by the next one, and when the page is closed. */
export const useVerification = () => {
  const replaceSession = useSession();
  const [isBusy, setBusy] = useState(false);
  const runVerification = <Result>(verification: Observable<Result>, observer: Partial<Observer<Result>>) => {
    let subscription: Subscription | undefined;
    replaceSession({ cancel: () => subscription?.unsubscribe() });
    setBusy(true);
    subscription = verification.pipe(finalize(() => setBusy(false))).subscribe(observer);
  };
  return { isBusy, runVerification };
};
