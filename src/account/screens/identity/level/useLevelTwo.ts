import type { KycData } from '@/account/kyc/KycData';
import { startKYCLevelTwo } from '@/account/kyc/startKYCLevelTwo';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useLocale, useStr } from '@/base/texts/translate';

/**
 * Returns a function that starts level 2 of the identity verification. `kyc2From`: name of the page, for analytics. `isReset`: see
 * `startKYCLevelTwo`.
 */
export const useLevelTwo = (kycData: KycData | undefined, kyc2From?: string, isReset = false) => {
  const st = useStr();
  const locale = useLocale();
  const userId = useAccountInfoUserId();
  return () => {
    if (userId) void startKYCLevelTwo(undefined, userId, kycData, st, locale, isReset, kyc2From);
  };
};
