/*
 * Maps a factor to its page: `otp` has its own, while phone and email share one and differ in
 * `bindType`.
 */
import { AccountType } from '@/account/client/AccountType';
import { SafeVerifyType } from '@/account/state/useBioBindData';
import { navigate } from '@/base/route/navigation';

/** Opens the page to add a second factor. */
export const openFactorBinding = (factor: SafeVerifyType) => {
  // Any factor other than `otp` and `phone` is treated as email.
  if (factor === SafeVerifyType.otp) navigate('GoogleAuth');
  else
    navigate('AccountBindPage', {
      bindType: factor === SafeVerifyType.phone ? AccountType.phoneNumber : AccountType.email,
    });
};
