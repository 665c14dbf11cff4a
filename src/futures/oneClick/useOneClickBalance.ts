import { usePartOfUserValue } from '@/base/store/userValue';
import { availableIn, isVirtualSymbol } from '@/futures/account/customAsset';
import { customAssets, refreshAccountDetail } from '@/futures/account/futuresAccount';
import type { Numeric } from '@/network/number/SafeDecimal';
import { useCoinBalance } from '@/wallet/balances/balanceHooks';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';

/**
 * How much of a coin one-click positions may use; nothing until it is known. They are paid from the spot account, but money
 * for practice lies on the futures account alone.
 */
export const useOneClickBalance = (coin: string, isActive = true): Numeric | undefined => {
  const isPractice = isVirtualSymbol(coin);
  const own = useCoinBalance(coin, isActive && !isPractice)?.available;
  const practice = usePartOfUserValue(
    customAssets,
    (account) => account && availableIn(account, coin),
    isActive && isPractice,
  );
  return isPractice ? practice : own;
};

/** Asks for it at once. */
export const askForOneClickMoney = () => {
  RefreshBalancesFull();
  refreshAccountDetail();
};
