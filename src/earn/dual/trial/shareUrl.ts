import { useAccountInfo } from '@/account/state/accountHooks';
import { useLocale } from '@/base/texts/translate';
import { trialFundLink } from '@/share/links';

/** Where friends get the trial fund. */
export const useDCFMShareUrl = (): string => {
  const { referralCode = '' } = useAccountInfo();
  return trialFundLink(referralCode, useLocale());
};
