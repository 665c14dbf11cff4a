import { AccountManager } from '@/account/signedIn/AccountManager';
import { getTradeDependencyInstance } from '@/network/dependency/holder';

/**
 * What each `AccountSession` needs to send requests, including device data and signatures for the server's risk checks. Callers
 * add captchas, as they depend on the page.
 */
export const baseSessionDependencies = () => {
  const { calcEnvData, calcEnvSign, getLocale } = getTradeDependencyInstance();
  return { hmAccount: AccountManager.shared.hmAccount, lang: getLocale(), calcEnvData, calcEnvSign };
};
