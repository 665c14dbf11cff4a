import { AccountType } from '@/account/client/AccountType';
import { OtpState } from '@/account/client/OtpState';
import type { KycData } from '@/account/kyc/KycData';
import { enableDW_Trade, enableDWTradeNeedKYCLevel } from '@/account/kyc/kycRules';
import type { AccountInfo } from '@/account/state/accountInfo';
import { findAccount } from '@/account/state/displayAccount';
import { getForbiddenCountryMccList, SafeVerifyType } from '@/account/state/useBioBindData';
import { LocalStorage } from '@/network/store/LocalStorage';
import { Constants } from '@/platform/build/constants';

/** How many of the three must be bound before coins can leave the account. */
const enough = 2;

interface SecurityItem {
  key: SafeVerifyType;
  isBound: boolean;
}

/** The second factors of an account. A phone number is left out where none can be bound. */
export const securityItemsOf = ({ accounts, otpState }: AccountInfo): SecurityItem[] => {
  const hasPhone = findAccount(accounts, AccountType.phoneNumber) !== '';
  const canHavePhone = !Constants.isDunra && !getForbiddenCountryMccList().includes(Constants.mcc);
  return [
    { key: SafeVerifyType.email, isBound: findAccount(accounts, AccountType.email) !== '' },
    ...(hasPhone || canHavePhone ? [{ key: SafeVerifyType.phone, isBound: hasPhone }] : []),
    { key: SafeVerifyType.otp, isBound: otpState === OtpState.BOUND },
  ];
};

export const isSecured = (account: AccountInfo) =>
  securityItemsOf(account).filter(({ isBound }) => isBound).length >= enough;

/** Whether the exchange knows the user well enough to let coins leave the account. */
export const isIdentified = (account: AccountInfo, kycData: KycData) =>
  enableDW_Trade(account, kycData) || kycData.kycLevel >= enableDWTradeNeedKYCLevel(account, kycData);

/** Remembers that the user has gone through the guide. */
export const setClickActive = (userId = '') =>
  LocalStorage.setItem(`WITHDRAW_INIT_ACTIVE_KEY_v2-${userId}`, '1');
