import { of } from 'rxjs';
import { demoAccount, demoId } from './demoAccount';

/** What the app lends its data layers while the demo user is signed in: `lendForTests(sandbox.origin, signedIn)`. */
export const signedIn = {
  getAccessToken: () => of(demoAccount.awsToken),
  getTradingToken: () => of(demoAccount),
  getUserId: () => of(demoId),
  registerUserId: () => of(demoId),
  getApiKeyCloudId: () => of(`bot-${demoId}`),
};
