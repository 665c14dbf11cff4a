import { dispatch } from '@/base/store/store';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import type { TradeDependency } from '@/network/dependency/TradeDependency';
import { AccountAction, type AccountInfo } from './accountInfo';

/** Signs the sandbox's demo user in, with what a test needs to be so: `signInForTests(sandbox.origin, signedIn)`. */
export const signInForTests = (
  serverOrigin: string,
  lent: Partial<TradeDependency>,
  account: AccountInfo = {},
) => {
  setDependenciesForTests(serverOrigin, lent);
  const apiKey = { exchange: '', key_id: '', alias: '' };
  dispatch(AccountAction.signIn, { userId: '10000001', isInitialized: true, apiKey, ...account });
};
