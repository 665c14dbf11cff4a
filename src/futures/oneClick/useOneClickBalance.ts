import { usePartOfUserValue } from '@/base/store/userValue';
import { availableBalanceIn, isVirtualSymbol } from '@/futures/account/customAsset';
import { customAssets, refreshAccountDetail } from '@/futures/account/futuresAccount';
import type { Numeric } from '@/network/number/SafeDecimal';
import { useCoinBalance } from '@/wallet/balances/balanceHooks';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';

/**
 * Balance available for one-click positions, undefined while loading. They are paid from the spot account, except in the demo
 * currency, which only exists in the futures account.
 */
export const useOneClickBalance = (coin: string, isActive = true): Numeric | undefined => {
  const isDemo = isVirtualSymbol(coin);
  const spotBalance = useCoinBalance(coin, isActive && !isDemo)?.available;
  const demoBalance = usePartOfUserValue(
    customAssets,
    (account) => account && availableBalanceIn(account, coin),
    isActive && isDemo,
  );
  return isDemo ? demoBalance : spotBalance;
};

/** Fetches the balances of both accounts now. */
export const refetchOneClickBalance = () => {
  RefreshBalancesFull();
  refreshAccountDetail();
};
