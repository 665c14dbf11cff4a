// Signs tests of the app in to the simulated exchange.

import { defer, of } from 'rxjs';
import { demoAccount, demoUserId } from './demoAccount';

let openExchange = () => {};

/**
 * Sets the function that creates the exchange. It is called when the app loads its trading token, before the first request of the
 * demo user. Creating the history can take longer than the app's timeout on a busy machine, and the app doesn't repeat orders.
 */
export const openWithFirstToken = (open: () => void) => {
  openExchange = open;
};

/** Sign-in data of the demo user for `setDependenciesForTests(sandbox.origin, signedIn)`. */
export const signedIn = {
  getAccessToken: () => of(demoAccount.awsToken),
  getTradingToken: () =>
    defer(() => {
      openExchange();
      return of(demoAccount);
    }),
  getUserId: () => of(demoUserId),
  registerUserId: () => of(demoUserId),
  getApiKeyCloudId: () => of(`bot-${demoUserId}`),
};
