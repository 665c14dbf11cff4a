import { KycUserLevel } from '@/account/client/KycLevel';
import { type AccountInfo, AccountRiskLevel } from '@/account/state/accountInfo';
import { Constants } from '@/platform/build/constants';
import type { KycData } from './KycData';

type Account = Pick<AccountInfo, 'riskLevel'>;

/** The exchange exempts some users from verification. */
export const isExempt = (kycData: KycData | undefined) => Number(kycData?.userLevel) === KycUserLevel.lv99;

/** Whether the account must reach level 2 before it can deposit, withdraw and trade. */
const needsLevelTwo = (account: Account, kycData: KycData | undefined): boolean => {
  // The exchange requires level 2 from this user, even if the user is exempt.
  if (kycData?.OnlyKyc2) return true;
  if (isExempt(kycData)) return false;
  const hasRaisedRisk = account.riskLevel !== AccountRiskLevel.low;
  // `isDunra`: the sister edition of the app.
  return hasRaisedRisk || Constants.isDunra;
};

/**
 * Identity level that the account needs to deposit, withdraw ("DW") and trade. Also 1 for exempt users without `OnlyKyc2`, although
 * `enableDW_Trade` returns true for them at any level.
 */
export const enableDWTradeNeedKYCLevel = (account: Account, kycData: KycData | undefined): 1 | 2 =>
  needsLevelTwo(account, kycData) ? 2 : 1;

/** Whether the account may deposit, withdraw and trade. Load `kycData` first: without it, the result is only a guess. */
export const enableDW_Trade = (account: Account, kycData: KycData | undefined): boolean => {
  const level = kycData && Number(kycData.kycLevel);
  if (needsLevelTwo(account, kycData)) return level === 2;
  return isExempt(kycData) || level !== 0;
};

/** Whether the user has passed verification or is exempt. */
export const isVerifiedOrExempt = (kycData: KycData | undefined): boolean =>
  Number(kycData?.kycLevel) >= 1 || isExempt(kycData);
