import { useEffect } from 'react';
import { enableDW_Trade } from '@/account/kyc/kycRules';
import { refreshKycData, useKycData } from '@/account/kyc/kycSlice';
import { useAccountInfo } from '@/account/state/accountHooks';

/**
 * Whether the user has to verify their identity before a deposit or withdrawal. False while unknown. Both have the same rules:
 * `kind` is only for the log.
 */
export const useDepositKycIntercept = (kind: 'deposit' | 'withdraw', enabled = true): boolean => {
  const account = useAccountInfo();
  const kycData = useKycData();
  const isUnverified = enabled && !(kycData && enableDW_Trade(account, kycData));
  useEffect(() => {
    // The last request may have failed, or a review may have been completed since.
    if (isUnverified) refreshKycData({ origin: kind });
  }, [isUnverified, kind]);
  return isUnverified && kycData !== undefined;
};
