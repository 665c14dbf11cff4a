import { useAccountInfo } from '@/account/state/accountHooks';
import { useLocale } from '@/base/texts/translate';
import { trialFundLink } from '@/share/links';

/** Link with which friends get trial money for dual investments. */
export const useDCFMShareUrl = (): string => {
  const { referralCode = '' } = useAccountInfo();
  return trialFundLink(referralCode, useLocale());
};
