import { useIsLogin } from '@/account/state/accountHooks';
import { useBusyOrUnanswered } from '@/change/recovery/unanswered';
import { shareOfAmount } from '@/component/choice/shareOfAmount';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { spotFormLockKey } from '@/spot/orders/createSpotOrder';
import { useSpotFeeRate } from '@/spot/orders/fees';
import { useAvailableBalance } from '@/wallet/balances/balanceHooks';
import { balanceErrorOf, dedupeKeyOf } from './orderChecks';
import { maxPurchase } from './sizeAt';
import { orderOf, type SpotEntry } from './useSpotEntry';

/** Balance for an order, the largest possible amount, and a warning if the typed amount exceeds it. */
export const useSpotFunds = (symbol: ExchangeSymbol, entry: SpotEntry) => {
  const { side, isMarket, price, amount, setAmount, unit } = entry;
  const isSignedIn = useIsLogin();
  const feeRate = useSpotFeeRate(symbol);
  const { baseAvailable, quoteAvailable, isLoading } = useAvailableBalance(
    isSignedIn,
    symbol.base,
    symbol.quote,
  );
  const isBuy = side === 'BUY';
  const available = isBuy ? quoteAvailable : baseAvailable;
  const knownAvailable = isSignedIn && !isLoading ? available : undefined;
  // Market purchases are entered as a value in the quote coin, all other orders as a quantity in the base coin.
  const maxAmount = isBuy && !isMarket ? maxPurchase(available, price, feeRate) : new SafeDecimal(available);
  const amountOfShare = (fraction: number) =>
    maxAmount.times(fraction).toDecimalPlaces(unit.decimals, SafeDecimal.ROUND_DOWN);
  // An unanswered order with the same values may already have used the balance.
  const mayBePending = useBusyOrUnanswered(
    spotFormLockKey(symbol.symbol),
    dedupeKeyOf(orderOf(symbol, entry).order),
  );
  // The form then offers a deposit instead of the order.
  const needsMoney = isBuy && knownAvailable === 0 && !mayBePending;
  const orderType = isMarket ? 'MARKET' : 'LIMIT';
  return {
    /** In the quote coin for purchases, or else in the base coin. `undefined` for guests and while loading. */
    available: knownAvailable,
    canTrade: maxAmount.greaterThan(0),
    /** The typed amount as a fraction of the largest possible one. */
    share: shareOfAmount(amount, maxAmount, amountOfShare),
    /** Enters a fraction of the largest possible amount into the form. */
    takeShare: useStableCallback((fraction: number) => setAmount(amountOfShare(fraction).toFixed())),
    needsMoney,
    /** Error text if the balance is too low. Empty balances of buyers are reported by `needsMoney` instead. */
    shortage:
      mayBePending || needsMoney
        ? undefined
        : balanceErrorOf({ symbol, side, orderType, price, amount }, { available: knownAvailable, feeRate }),
  };
};
export type SpotFunds = ReturnType<typeof useSpotFunds>;
