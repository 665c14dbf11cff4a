import { dispatch } from '@/base/store/store';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import type { TradeDependency } from '@/network/dependency/TradeDependency';
import { AccountAction, type AccountInfo } from './accountInfo';

/** Signs in the sandbox's demo user, with the given dependencies: `signInForTests(sandbox.origin, signedIn)`. */
export const signInForTests = (
  serverOrigin: string,
  dependencies: Partial<TradeDependency>,
  account: AccountInfo = {},
) => {
  setDependenciesForTests(serverOrigin, dependencies);
  const apiKey = { exchange: '', key_id: '', alias: '' };
  dispatch(AccountAction.signIn, { userId: '10000001', isInitialized: true, apiKey, ...account });
};
