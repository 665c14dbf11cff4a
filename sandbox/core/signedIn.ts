import { defer, of } from 'rxjs';
import { demoAccount, demoId } from './demoAccount';

let openExchange = () => {};

/**
 * Has the exchange ready before the demo user's first request leaves. On a busy machine its past takes longer to play than the
 * app waits for an answer, and nobody sends an order twice.
 */
export const openWithFirstToken = (open: () => void) => {
  openExchange = open;
};

/** What the app lends its data layers while the demo user is signed in: `setDependenciesForTests(sandbox.origin, signedIn)`. */
export const signedIn = {
  getAccessToken: () => of(demoAccount.awsToken),
  getTradingToken: () =>
    defer(() => {
      openExchange();
      return of(demoAccount);
    }),
  getUserId: () => of(demoId),
  registerUserId: () => of(demoId),
  getApiKeyCloudId: () => of(`bot-${demoId}`),
};
