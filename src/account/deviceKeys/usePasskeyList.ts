import { AccountService } from '@/account/client/AccountService';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { useQuery } from '@/network/query/useQuery';

const passkeys = { key: ['passkeys'], queryFn: () => AccountService.getPasskeyList() };

/** Passkeys and biometric keys of the signed-in account. Reloaded whenever `isActive` becomes true. */
export const usePasskeyList = (isActive = true) => {
  const userId = useAccountInfoUserId();
  const { data, error, refetch } = useQuery({ ...passkeys, enabled: Boolean(userId && isActive) });
  return { passkeyList: data?.list, hasFailed: error !== null, error, refresh: () => void refetch() };
};
