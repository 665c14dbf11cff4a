import { useAccountInfo } from '@/account/state/accountHooks';
import { hosts } from '@/network/request/requests';
import { Constants } from '@/platform/build/constants';

// All public addresses of the app. `publicPaths` opens them.

/** Link to a bot that can be copied. `inviteCode`: referral code of the user who shares it, for sign-ups through the link. */
export const publishedBotLink = ({ id, type }: { id: string; type: string }, inviteCode = ''): string => {
  const query = inviteCode && `?inviteCode=${encodeURIComponent(inviteCode)}`;
  return `${hosts().shareHost}/copy_bot/${encodeURIComponent(type)}/${encodeURIComponent(id)}${query}`;
};

/** Sign-up page with the given referral code. Without a code, the exchange's website. */
export const inviteLink = (code?: string): string =>
  code ? `${hosts().webHost}/signUp?r=${encodeURIComponent(code)}` : hosts().webHost;

/** Invitation link with the given code, or else the user's own. */
export const useReferralLink = (code?: string): string => {
  const { referralCode = '' } = useAccountInfo();
  return inviteLink(code || referralCode);
};

/** Like `inviteLink`, but opens the separate site for fast registration. Users can choose it when they share their code. */
export const getFastReferralLink = (lang: string, code: string): string =>
  `${hosts().fastRegisterHost}/${lang}/signUp?r=${encodeURIComponent(code)}`;

/** Page where invited friends get the trial fund for dual investments. The sister edition Dunra has another one. */
export const trialFundLink = (referralCode: string, locale: string): string =>
  Constants.isDunra
    ? `${hosts().webHost}/get-trial-fund/${encodeURIComponent(referralCode)}`
    : `${hosts().webHost}/activity/get-trial-fund/${encodeURIComponent(referralCode)}/?locale=${locale}`;
