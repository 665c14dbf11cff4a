import { AccountManager } from '@/account/signedIn/AccountManager';
import { getTradeDependencyInstance } from '@/network/dependency/holder';

/** What every session needs of the app, whatever its screen does. */
export const lentToSession = () => {
  const { calcEnvData, calcEnvSign, getLocale } = getTradeDependencyInstance();
  return { hmAccount: AccountManager.shared.hmAccount, lang: getLocale(), calcEnvData, calcEnvSign };
};
