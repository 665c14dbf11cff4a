/*
 * Builds the link from the current web host and the account's referral code; only one of its two
 * forms carries the locale.
 */
import { useAccountInfo } from '@/account/state/accountHooks';
import { useLocale } from '@/base/texts/translate';
import { Constants } from '@/platform/constants';
import { hosts } from '@/trade_api/requests';

/** Where friends get the trial fund. */
export const useDCFMShareUrl = (): string => {
  // An undefined code leaves its path segment empty.
  const { referralCode = '' } = useAccountInfo();
  const locale = useLocale();
  const { webHost } = hosts();
  return Constants.isDunra
    ? `${webHost}/get-trial-fund/${referralCode}`
    : `${webHost}/activity/get-trial-fund/${referralCode}/?locale=${locale}`;
};
