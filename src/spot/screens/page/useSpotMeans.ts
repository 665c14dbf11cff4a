import { useIsLogin } from '@/account/state/accountHooks';
import { useMayBePending } from '@/change/recovery/unanswered';
import { shareOfAmount } from '@/component/choice/shareOfAmount';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useSpotFeeRate } from '@/spot/orders/fees';
import { spotFormLockKey } from '@/spot/orders/spotOrder';
import { useAvailableBalance } from '@/wallet/balances/balanceHooks';
import { mostToBuy } from './sizeAt';
import { dedupeKeyOf, shortageOf } from './submitSpotOrder';
import { orderOf, type SpotEntry } from './useSpotEntry';

/** What the user can spend on an order, and what they lack for the one that is typed. */
export const useSpotMeans = (symbol: ExchangeSymbol, entry: SpotEntry) => {
  const { side, isMarket, price, amount, setAmount, unit } = entry;
  const isSignedIn = useIsLogin();
  const feeRate = useSpotFeeRate();
  const { baseAvailable, quoteAvailable, isLoading } = useAvailableBalance(
    isSignedIn,
    symbol.base,
    symbol.quote,
  );
  const isBuy = side === 'BUY';
  const available = isBuy ? quoteAvailable : baseAvailable;
  const known = isSignedIn && !isLoading ? available : undefined;
  const most = isBuy && !isMarket ? mostToBuy(available, price, feeRate) : new SafeDecimal(available);
  const partOf = (part: number) => most.times(part).toDecimalPlaces(unit.decimals, SafeDecimal.ROUND_DOWN);
  // The first try of the same order may have taken the money that is missing now.
  const mayBeSent = useMayBePending(
    spotFormLockKey(symbol.symbol),
    dedupeKeyOf(orderOf(symbol, entry).order),
  );
  const needsMoney = isBuy && known === 0 && !mayBeSent;
  const orderType = isMarket ? 'MARKET' : 'LIMIT';
  return {
    /** Nothing until it is known. */
    available: known,
    canTrade: most.greaterThan(0),
    share: shareOfAmount(amount, most, partOf),
    takeShare: useStableCallback((part: number) => setAmount(partOf(part).toFixed())),
    needsMoney,
    /** Says what there is too little of. */
    shortage:
      mayBeSent || needsMoney
        ? undefined
        : shortageOf({ symbol, side, orderType, price, amount }, { available: known, feeRate }),
  };
};
export type SpotMeans = ReturnType<typeof useSpotMeans>;
