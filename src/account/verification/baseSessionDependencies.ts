import { AccountManager } from '@/account/signedIn/AccountManager';
import { getTradeDependencyInstance } from '@/network/dependency/holder';

/** What each `AccountSession` needs to send requests. Its captchas are added by callers, as they depend on the page. */
export const baseSessionDependencies = () => {
  const { calcEnvData, calcEnvSign, getLocale } = getTradeDependencyInstance();
  return { hmAccount: AccountManager.shared.hmAccount, lang: getLocale(), calcEnvData, calcEnvSign };
};
