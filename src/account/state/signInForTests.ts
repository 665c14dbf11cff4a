import { dispatch } from '@/base/store/store';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import type { TradeDependency } from '@/network/dependency/TradeDependency';
import { AccountAction, type AccountInfo } from './accountInfo';

/** Signs in the sandbox's demo user. Pass `signedIn` of `sandbox/core` for requests that need a token, otherwise `{}`. */
export const signInForTests = (
  serverOrigin: string,
  dependencies: Partial<TradeDependency>,
  account: AccountInfo = {},
) => {
  setDependenciesForTests(serverOrigin, dependencies);
  // Its content doesn't matter, but `useIsLogin` requires a key.
  const apiKey = { exchange: '', key_id: '', alias: '' };
  dispatch(AccountAction.signIn, { userId: '10000001', isInitialized: true, apiKey, ...account });
};
