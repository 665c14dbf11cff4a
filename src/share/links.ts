import { useAccountInfo } from '@/account/state/accountHooks';
import { hosts } from '@/network/request/ask';
import { Constants } from '@/platform/build/constants';

// Every address under which anybody can see something of the app. `publicPaths` opens them.

/** Of a bot that is open to copies. Whoever signs up after it was invited by the one who has passed it on. */
export const publishedBotLink = ({ id, type }: { id: string; type: string }, inviteCode = ''): string => {
  const query = inviteCode && `?inviteCode=${encodeURIComponent(inviteCode)}`;
  return `${hosts().shareHost}/copy_bot/${encodeURIComponent(type)}/${encodeURIComponent(id)}${query}`;
};

/** Where guests sign up, invited by whose code it is; without a code, the exchange's own page. */
export const inviteLink = (code?: string): string =>
  code ? `${hosts().webHost}/signUp?r=${encodeURIComponent(code)}` : hosts().webHost;

/** The same with the given code, or the user's own. */
export const useReferralLink = (code?: string): string => {
  const { referralCode = '' } = useAccountInfo();
  return inviteLink(code || referralCode);
};

/** The same on the site that asks for less. */
export const getFastReferralLink = (lang: string, code: string): string =>
  `${hosts().fastRegisterHost}/${lang}/signUp?r=${encodeURIComponent(code)}`;

/** Where friends get the trial fund for dual investments. */
export const trialFundLink = (referralCode: string, locale: string): string =>
  Constants.isDunra
    ? `${hosts().webHost}/get-trial-fund/${referralCode}`
    : `${hosts().webHost}/activity/get-trial-fund/${referralCode}/?locale=${locale}`;
