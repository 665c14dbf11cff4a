import { getKycData } from '@/account/client/AccountService';
import { useKycData } from '@/account/kyc/kycSlice';
import { useIsLogin } from '@/account/state/accountHooks';
import { useQuery } from '@/network/query/useQuery';

/** What is verified of the user, asked for anew where that could not be read at the start. */
export const useKyc = () => {
  const known = useKycData();
  const enabled = useIsLogin() && !known;
  const { data, error, isLoading, refetch } = useQuery({ key: ['card', 'kyc'], ask: getKycData, enabled });
  return { kyc: known ?? data, error: enabled ? error : null, isLoading: enabled && isLoading, refetch };
};
