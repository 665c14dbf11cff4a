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
  // Reloaded each time, as a review can have ended since the app was started.
  useEffect(() => {
    if (enabled) refreshKycData({ origin: kind });
  }, [enabled, kind]);
  return enabled && kycData !== undefined && !enableDW_Trade(account, kycData);
};
