import { useAccountInfo } from './accountHooks';
import { findAddress } from './displayAccount';

/**
 * Account data: email, phone, main address and its type, user id, country, authenticator. Missing addresses and ids are empty
 * texts.
 */
export const useAccountData = () => {
  const { accounts, userId = '', countryInfo, otpState } = useAccountInfo();
  const master = accounts?.find(({ account_info_tag }) => account_info_tag === 'master');
  return [
    findAddress(accounts, 'email'),
    findAddress(accounts, 'phone_number'),
    master?.account ?? '',
    master?.account_type ?? 'email',
    userId,
    countryInfo,
    otpState,
  ] as const;
};
