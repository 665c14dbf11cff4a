import { of } from 'rxjs';
import { demoAccount } from './demoAccount';

/** What the app lends its data layers while the demo user is signed in: `lendForTests(sandbox.origin, signedIn)`. */
export const signedIn = {
  getAccessToken: () => of(demoAccount.awsToken),
  getTradingToken: () => of(demoAccount),
  getUserId: () => of('10000001'),
  registerUserId: () => of('10000001'),
};
