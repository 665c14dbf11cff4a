/*
 * Wraps a callback-based verification session in an Observable. Each subscription starts its own
 * session, which opens step pages when it needs input from the user. A result is emitted once, an
 * error is passed on, and a cancelled session completes without a value, so callers must expect an
 * empty stream.
 */
import { Observable } from 'rxjs';
import { loansBesideIndicator, showIndicator } from '@/account/verification/loansBesideIndicator';
import { closeStepPage, openStepPage } from '@/account/verification/pages/stepPages';
import type { SessionParams } from '@/account/verification/SessionParams';
import type { StepRequest } from '@/account/verification/StepRequest';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { userChange$ } from '@/network/user/userChange';

const ask = (requestParams: StepRequest) => {
  ProgressHud.dismiss();
  openStepPage({ requestParams });
};
const end = () => {
  ProgressHud.dismiss();
  closeStepPage();
};

/** Runs a session in its pages, and gives its result. It ends without one when the user leaves, or is another one. */
export const askForProof = <Result>(
  begin: (params: SessionParams<Result>) => { cancel: () => void },
): Observable<Result> =>
  new Observable((subscriber) => {
    showIndicator();
    const session = begin({
      ...loansBesideIndicator(),
      requestVerifyData: ask,
      requestPasskey: ask,
      // The pages are closed before the result is emitted, so that a page which the subscriber
      // opens in response isn't affected by the closing.
      onSuccess: (result) => {
        end();
        subscriber.next(result);
        subscriber.complete();
      },
      onError: (error) => {
        end();
        subscriber.error(error);
      },
      // Completes without a value. `firstValueFrom`, for example, would reject here unless it has
      // a default.
      onCancel: () => {
        ProgressHud.dismiss();
        subscriber.complete();
      },
    });
    const leaving = userChange$.subscribe(() => session.cancel());
    // RxJS runs this when the caller unsubscribes, but also after completion or an error, so
    // `cancel` is called for finished sessions too.
    return () => {
      leaving.unsubscribe();
      session.cancel();
    };
  });
