import { useEffect } from 'react';
import { useBusy } from '@/change/busy';
import { shareOfAmount } from '@/component/choice/shareOfAmount';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { type CustomAsset, isVirtualSymbol } from '@/futures/account/customAsset';
import { useCustomAssets } from '@/futures/account/futuresAccount';
import { settingsLockKey } from '@/futures/account/symbolSettings';
import { futuresOrderLockKey } from '@/futures/open/byHand/createFutureOrder';
import { type BBOState, useLiveBook } from '@/futures/screens/bestPrice/useBBOState';
import { useMayTrade } from '@/futures/screens/components/useMayTrade';
import { getBBOPrice } from '@/futures/terms/bboTiers';
import { farthestOf } from '@/futures/terms/bookLevel';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { costDecimals } from '@/order/submit/TradeValidator';
import type { OrderEntry } from './orderEntry';
import { useSubmit } from './useSubmit';

/** Whether the futures account holds anything that could pay for the pair. */
const checkHasAssets = ({ symbol, quote }: ExchangeSymbol, asset: CustomAsset): boolean => {
  const isMulti = asset.assets_margin_mode === 'MULTI' && !isVirtualSymbol(symbol);
  const held = isMulti ? asset.quoteRisks[0]?.multi_mode_equity : asset.balanceMap[quote]?.assets;
  const decimals = getFuturesCoinPrecision(isMulti ? 'USDT' : quote);
  // A coin that isn't told isn't held. Who isn't told how much there is isn't sent away for more.
  return !new SafeDecimal(held ?? 0).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN).lessThanOrEqualTo(0);
};

interface Shared {
  symbol: ExchangeSymbol;
  entry: OrderEntry;
  change: (part: Partial<OrderEntry>) => void;
}

/** Which part of the most that can be traded the amount is, and the way to take one. */
const useShare = (
  { symbol, entry, change }: Shared,
  { most, held }: { most: string; held: string | undefined },
) => {
  const parts = entry.kind === 'grid' ? Number(entry.count) : 1;
  // Part of a position is so many coins, whatever they are worth once the order gets there: all of it leaves no crumb.
  const takenSide = entry.isClosing ? 'base' : entry.investSide;
  const offered = entry.isClosing ? held : most;
  /** Each part of a split order has the amount: what they come to follows their number. */
  const partOf = (whole: string | undefined, investSide: typeof takenSide) => (chosen: number) =>
    new SafeDecimal(whole ?? 0)
      .times(chosen)
      .div(parts || 1)
      .toDecimalPlaces(investSide === 'base' ? symbol.amount : costDecimals(symbol), SafeDecimal.ROUND_DOWN);
  const whole = entry.isClosing && entry.investSide === 'base' ? held : most;
  const taken = entry.share ? partOf(offered, takenSide)(entry.share) : undefined;
  return {
    /**
     * What the part that was taken of a split order comes to by now, where that is a little less: the balance moves with open
     * positions. Far less comes of a price that is only half typed.
     */
    shrunk:
      entry.kind === 'grid' &&
      taken?.lessThan(entry.amount) &&
      taken.greaterThan(new SafeDecimal(entry.amount).times(0.9))
        ? taken.toFixed()
        : undefined,
    share:
      // What can be traded follows the market: the part that was taken stays that part.
      (entry.kind !== 'grid' && entry.share) ||
      shareOfAmount(
        entry.amount,
        new SafeDecimal(whole ?? 0).div(parts || 1),
        partOf(whole, entry.investSide),
      ),
    takeShare: useStableCallback((chosen: number) => {
      const amount = partOf(offered, takenSide)(chosen);
      change({ share: chosen, investSide: takenSide, amount: amount.isZero() ? '' : amount.toFixed() });
    }),
    canTake: Number(offered) > 0 && parts >= 1,
  };
};

interface Options extends Shared {
  bboState: BBOState;
  title: string;
}

/** The figures of an order at current prices, and whether it can be submitted. */
export const useOrderFoot = ({ symbol, entry: typed, bboState, title, change }: Options) => {
  const asset = useCustomAssets(useMayTrade());
  const isByBook = typed.kind === 'limit' && bboState.isOn;
  const book = useLiveBook(symbol, isByBook);
  const best = book && getBBOPrice(typed.side, bboState.tier, book)?.toFixed(symbol.precision);
  const entry = isByBook ? { ...typed, price: best ?? '' } : typed;
  const { side, chase } = entry;
  const farthest = best && chase.isOn ? farthestOf(chase, side, best, symbol.precision) : undefined;
  const order = useSubmit({
    symbol,
    entry,
    title,
    change,
    level: isByBook ? { tier: bboState.tier, isChasing: chase.isOn, farthest } : undefined,
  });
  const isOrdering = useBusy(futuresOrderLockKey(symbol.symbol));
  const isChanging = useBusy(settingsLockKey(symbol.symbol));
  const { shrunk, ...share } = useShare(
    { symbol, entry, change },
    { most: order.maxAmount.toFixed(), held: order.closable?.toFixed() },
  );
  // A pending order, or one without a response, has already reduced the balance.
  const amount = isOrdering || order.isUnanswered || order.isMaxProvisional ? undefined : shrunk;
  useEffect(() => {
    if (amount !== undefined) change({ amount });
  }, [amount, change]);
  return {
    ...order,
    entry,
    ...share,
    // For the same reason, the balance doesn't cover the amount a second time.
    complaint:
      Number(entry.amount) > 0 && !entry.isSent && !isOrdering && !order.isUnanswered
        ? order.broken?.message
        : undefined,
    isOrdering,
    // An order depends on the leverage, and on the price from the order book.
    isBlocked: isChanging || (isByBook && best === undefined),
    isEmpty:
      asset !== undefined && !asset.positionMap[symbol.symbol]?.length && !checkHasAssets(symbol, asset),
  };
};
