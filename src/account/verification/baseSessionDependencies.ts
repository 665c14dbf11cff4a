import { AccountManager } from '@/account/signedIn/AccountManager';
import { getTradeDependencyInstance } from '@/network/dependency/holder';

/** Dependencies that every session needs. */
export const baseSessionDependencies = () => {
  const { calcEnvData, calcEnvSign, getLocale } = getTradeDependencyInstance();
  return { hmAccount: AccountManager.shared.hmAccount, lang: getLocale(), calcEnvData, calcEnvSign };
};
