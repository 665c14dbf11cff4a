import { useAccountInfo } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale } from '@/base/texts/translate';
import { useAwaitsDeposit } from '@/wallet/balances/firstDeposit';
import { useBalancesFull, useBalancesStale } from '@/wallet/balances/fullBalance';

/** Whoever joined before the guide was there has found the way alone. */
const Target_Time = Date.UTC(2024, 5, 28);

/** Whether a user is guided: newcomers are, until they have money. Nothing until that is known. */
export const useIsShow = (): boolean | undefined => {
  const { createTime = Infinity } = useAccountInfo();
  const snapshot = useBalancesFull(useLocale(), usePageActive());
  const { isAwaited } = useAwaitsDeposit(snapshot);
  // Balances that are late or can't be had tell nothing: nobody waits for them.
  const isTold = useBalancesStale() || snapshot !== undefined;
  if (createTime <= Target_Time) return false;
  return isAwaited ?? (isTold ? false : undefined);
};
