/*
 * Collects the user ID, texts and locale with hooks during rendering, so that the returned
 * function can run later, for example when a button is pressed, where hooks aren't allowed.
 */
import type { KycData } from '@/account/kyc/KycData';
import { type LevelTwoOptions, startKYCLevelTwo } from '@/account/kyc/startKYCLevelTwo';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useLocale, useStr } from '@/base/texts/translate';

/** Returns a function that starts level 2 of the identity verification. */
export const useLevelTwo = (kycData: KycData | undefined, options?: LevelTwoOptions) => {
  const st = useStr();
  const locale = useLocale();
  const userId = useAccountInfoUserId();
  return () => {
    // Without a user ID, the call has no effect. Callers get nothing to wait for.
    if (userId) void startKYCLevelTwo(undefined, userId, kycData, st, locale, options);
  };
};
