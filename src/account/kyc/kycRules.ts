import { KycUserLevel } from '@/account/client/KycLevel';
import { type AccountInfo, AccountRiskLevel } from '@/account/state/accountInfo';
import { Constants } from '@/platform/build/constants';
import type { KycData } from './KycData';

type Account = Pick<AccountInfo, 'riskLevel'>;

/** The exchange exempts some users from verification. */
export const isExempt = (kycData: KycData | undefined) => Number(kycData?.userLevel) === KycUserLevel.lv99;

/**
 * Identity level that deposits, withdrawals and trading require: level 2 for users with a higher risk, and for all users of the
 * sister edition (`isDunra`).
 */
export const enableDWTradeNeedKYCLevel = (account: Account, kycData: KycData | undefined): 1 | 2 => {
  // The exchange requires level 2 from this user. This overrides an exemption.
  if (kycData?.OnlyKyc2) return 2;
  // Exempt users need no level at all, but callers expect one. `enableDW_Trade` doesn't check it for them.
  if (isExempt(kycData)) return 1;
  return account.riskLevel !== AccountRiskLevel.low || Constants.isDunra ? 2 : 1;
};

/** Whether the account may deposit, withdraw and trade. If level 1 is sufficient, also true while the data is loading. */
export const enableDW_Trade = (account: Account, kycData: KycData | undefined): boolean => {
  const mustReachLevelTwo = kycData?.OnlyKyc2;
  if (isExempt(kycData) && !mustReachLevelTwo) return true;
  const level = kycData && Number(kycData.kycLevel);
  if (enableDWTradeNeedKYCLevel(account, kycData) === 2) return level === 2;
  // `undefined` while loading.
  return level !== 0;
};

/** Whether the user has passed verification or is exempt. */
export const isVerifiedOrExempt = (kycData: KycData | undefined): boolean =>
  Number(kycData?.kycLevel) >= 1 || isExempt(kycData);
