import type { KycData } from '@/account/kyc/KycData';
import { startKYCLevelTwo } from '@/account/kyc/startKYCLevelTwo';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useLocale, useStr } from '@/base/texts/translate';

/** Returns a function that starts level 2 of the identity verification. `kyc2From`: name of the page, for analytics. */
export const useLevelTwo = (kycData: KycData | undefined, kyc2From?: string) => {
  const st = useStr();
  const locale = useLocale();
  const userId = useAccountInfoUserId();
  return () => {
    // `startKYCLevelTwo` ignores the arguments `undefined` and `false`.
    if (userId) void startKYCLevelTwo(undefined, userId, kycData, st, locale, false, kyc2From);
  };
};
