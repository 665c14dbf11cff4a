import { AccountType } from '@/account/client/AccountType';
import { OtpState } from '@/account/client/OtpState';
import type { KycData } from '@/account/kyc/KycData';
import { enableDW_Trade, enableDWTradeNeedKYCLevel } from '@/account/kyc/kycRules';
import type { AccountInfo } from '@/account/state/accountInfo';
import { findAddress } from '@/account/state/displayAccount';
import { getForbiddenCountryMccList, SafeVerifyType } from '@/account/state/useBioBindData';
import { LocalStorage } from '@/base/store/LocalStorage';
import { Constants } from '@/platform/build/constants';

/** Number of factors that withdrawals require. The email address or phone number of the sign-up is one of them. */
const minFactors = 2;

interface SecurityItem {
  key: SafeVerifyType;
  isBound: boolean;
}

/** Factors that can protect an account. Without a phone number if none can be added. */
export const securityItemsOf = ({ accounts, otpState }: AccountInfo): SecurityItem[] => {
  const hasPhone = findAddress(accounts, AccountType.phoneNumber) !== '';
  // The sister edition (`isDunra`) offers no phone numbers, nor does the app in mainland China.
  const canHavePhone = !Constants.isDunra && !getForbiddenCountryMccList().includes(Constants.mcc);
  return [
    { key: SafeVerifyType.email, isBound: findAddress(accounts, AccountType.email) !== '' },
    ...(hasPhone || canHavePhone ? [{ key: SafeVerifyType.phone, isBound: hasPhone }] : []),
    { key: SafeVerifyType.otp, isBound: otpState === OtpState.BOUND },
  ];
};

/** Whether the account has enough factors for withdrawals. */
export const hasSecondFactor = (account: AccountInfo) =>
  securityItemsOf(account).filter(({ isBound }) => isBound).length >= minFactors;

/** Whether the user's identity verification permits withdrawals. */
export const isVerifiedForWithdrawal = (account: AccountInfo, kycData: KycData) => {
  const requiredLevel = enableDWTradeNeedKYCLevel(account, kycData);
  if (kycData.kycLevel >= requiredLevel) return true;
  // The exchange exempts some users, who need no level.
  return enableDW_Trade(account, kycData);
};

/** Stores that the user has completed the guide to the first withdrawal. */
export const setClickActive = (userId = '') =>
  LocalStorage.setItem(`WITHDRAW_INIT_ACTIVE_KEY_v2-${userId}`, '1');
