import { useState } from 'react';
import { finalize, type Observable, type Observer, type Subscription } from 'rxjs';
import { useSession } from './useSession';

/** The one proof that a page asks for at a time, and whether it is under way. It ends when the page goes. */
export const useProof = () => {
  const run = useSession();
  const [isBusy, setBusy] = useState(false);
  const prove = <Result>(proof: Observable<Result>, told: Partial<Observer<Result>>) => {
    let proving: Subscription | undefined;
    run({ cancel: () => proving?.unsubscribe() });
    setBusy(true);
    proving = proof.pipe(finalize(() => setBusy(false))).subscribe(told);
  };
  return { isBusy, prove };
};
