import { useAccountInfo } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale } from '@/base/texts/translate';
import { useNeedsFirstDeposit } from '@/wallet/balances/firstDeposit';
import { useBalancesFull, useBalancesStale } from '@/wallet/balances/fullBalance';

/** Users who signed up before the guide existed don't need it. */
const guideStartTime = Date.UTC(2024, 5, 28);

/** Whether the user sees the guide for newcomers: until their first deposit. Undefined while loading. */
export const useIsShow = (): boolean | undefined => {
  // If the time of the sign-up is unknown, only the balances decide.
  const { createTime = Infinity } = useAccountInfo();
  const snapshot = useBalancesFull(useLocale(), usePageActive());
  const { needsDeposit } = useNeedsFirstDeposit(snapshot);
  const isLoadedOrStale = useBalancesStale() || snapshot !== undefined;
  if (createTime <= guideStartTime) return false;
  if (needsDeposit !== undefined) return needsDeposit;
  // If the balances are late or can't be loaded, don't wait for them: the user sees no guide.
  return isLoadedOrStale ? false : undefined;
};
