import { accountInfo } from '@/account/state/accountInfo';
import { useSlice } from '@/base/store/useSlice';

/** Whether the user has a futures account. Without one, the server has no futures data. */
export const useHasFuturesAccount = (): boolean => {
  const { userId, isEnableManualAccount } = useSlice(accountInfo);
  return Boolean(userId) && isEnableManualAccount === true;
};
