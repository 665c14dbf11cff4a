import { enableDW_Trade } from '@/account/kyc/kycRules';
import { useCurrentKycData } from '@/account/kyc/useCurrentKycData';
import { useAccountInfo } from '@/account/state/accountHooks';

/**
 * Whether the user has to verify their identity before a deposit or withdrawal. False while unknown. Both have the same rules:
 * `kind` is only for the log.
 */
export const useDepositKycIntercept = (kind: 'deposit' | 'withdraw', enabled = true): boolean => {
  const account = useAccountInfo();
  const { kycData } = useCurrentKycData(kind, enabled);
  return enabled && kycData !== undefined && !enableDW_Trade(account, kycData);
};
