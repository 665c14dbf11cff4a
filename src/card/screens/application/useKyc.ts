import { getKycData } from '@/account/client/AccountService';
import { useKycData } from '@/account/kyc/kycSlice';
import { useIsLogin } from '@/account/state/accountHooks';
import { useQuery } from '@/network/query/useQuery';

/** The user's identity verification. Requested again if it couldn't be loaded at the start of the app. */
export const useKyc = () => {
  const cached = useKycData();
  const enabled = useIsLogin() && !cached;
  const { data, error, isLoading, refetch } = useQuery({
    key: ['card', 'kyc'],
    queryFn: getKycData,
    enabled,
  });
  return { kyc: cached ?? data, error: enabled ? error : null, isLoading: enabled && isLoading, refetch };
};
