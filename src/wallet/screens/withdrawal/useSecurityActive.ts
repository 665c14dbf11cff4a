import { map } from 'rxjs';
import { useKycData } from '@/account/kyc/kycSlice';
import { useAccountInfo } from '@/account/state/accountHooks';
import { hasSecondFactor, isVerifiedForWithdrawal } from '@/account/views/securityItems';
import { usePageFocused } from '@/base/activity/usePageActive';
import { LocalStorage } from '@/base/store/LocalStorage';
import { useQuery } from '@/network/query/useQuery';

/**
 * Whether identity and security factors are sufficient for withdrawals. Always false while the page isn't focused: `WithdrawGate`
 * then keeps the last result.
 */
export const useSecurityActive = (): boolean => {
  const kycData = useKycData();
  const account = useAccountInfo();
  const isFocused = usePageFocused();
  return (
    isFocused &&
    kycData !== undefined &&
    isVerifiedForWithdrawal(account, kycData) &&
    hasSecondFactor(account)
  );
};

/** Whether the user has completed the guide to the first withdrawal; `undefined` while loading. */
export const useCheckClickActive = (userId = ''): boolean | undefined => {
  const isFocused = usePageFocused();
  // Read again when the page regains the focus, as the guide is a page of its own.
  const { data } = useQuery({
    key: ['wallet', 'guide done', userId, isFocused],
    queryFn: () =>
      LocalStorage.getItem(`WITHDRAW_INIT_ACTIVE_KEY_v2-${userId}`).pipe(map((stored) => stored === '1')),
    enabled: isFocused,
    keepPreviousData: true,
  });
  return data;
};
