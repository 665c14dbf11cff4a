import { accountInfo } from '@/account/state/accountInfo';
import { useSlice } from '@/base/store/useSlice';

/** Whether there is a futures account. Before, the server has nothing to tell of it. */
export const useMayTrade = (): boolean => {
  const { userId, isEnableManualAccount } = useSlice(accountInfo);
  return Boolean(userId) && isEnableManualAccount === true;
};
