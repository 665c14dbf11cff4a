import { useEffect } from 'react';
import { useBusy } from '@/change/busy';
import { shareOfAmount } from '@/component/choice/shareOfAmount';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import { type CustomAsset, isVirtualSymbol } from '@/futures/account/customAsset';
import { useCustomAssets } from '@/futures/account/futuresAccount';
import { settingsLockKey } from '@/futures/account/symbolSettings';
import { futuresOrderLockKey } from '@/futures/open/manual/createFutureOrder';
import { type BBOState, useLiveBook } from '@/futures/screens/bestPrice/useBBOState';
import { useHasFuturesAccount } from '@/futures/screens/components/useHasFuturesAccount';
import { getBBOPrice } from '@/futures/terms/bboTiers';
import { chaseLimitOf } from '@/futures/terms/bookLevel';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { costDecimals } from '@/order/submit/TradeValidator';
import type { OrderEntry } from './orderEntry';
import { useSubmit } from './useSubmit';

/** Whether the futures account has any funds for the pair. */
const checkHasAssets = ({ symbol, quote }: ExchangeSymbol, asset: CustomAsset): boolean => {
  const isMulti = asset.assets_margin_mode === 'MULTI' && !isVirtualSymbol(symbol);
  const held = isMulti ? asset.quoteRisks[0]?.multi_mode_equity : asset.balanceMap[quote]?.assets;
  const decimals = getFuturesCoinPrecision(isMulti ? 'USDT' : quote);
  // A missing coin has no balance. An unknown balance counts as funds, so that the user isn't asked for a deposit.
  return !new SafeDecimal(held ?? 0).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN).lessThanOrEqualTo(0);
};

interface Shared {
  symbol: ExchangeSymbol;
  entry: OrderEntry;
  change: (part: Partial<OrderEntry>) => void;
}

/** Converts between the typed amount and its share of the maximum. */
const useShare = (
  { symbol, entry, change }: Shared,
  { most, held }: { most: string; held: string | undefined },
) => {
  const parts = entry.kind === 'grid' ? Number(entry.count) : 1;
  // Shares of a position are taken in coins, so that 100% leaves no remainder whatever the price.
  const shareUnit = entry.isClosing ? 'base' : entry.investSide;
  const maximum = entry.isClosing ? held : most;
  /** Amount of each part of a split order for a share of the maximum. */
  const partOf = (whole: string | undefined, investSide: typeof shareUnit) => (chosen: number) =>
    new SafeDecimal(whole ?? 0)
      .times(chosen)
      .div(parts || 1)
      .toDecimalPlaces(investSide === 'base' ? symbol.amount : costDecimals(symbol), SafeDecimal.ROUND_DOWN);
  const whole = entry.isClosing && entry.investSide === 'base' ? held : most;
  const shareAmount = entry.share ? partOf(maximum, shareUnit)(entry.share) : undefined;
  return {
    /**
     * The amount for the selected share of a split order, if it has become slightly smaller: the balance changes with open
     * positions. Larger differences are ignored, as they come from a half-typed price.
     */
    shrunk:
      entry.kind === 'grid' &&
      shareAmount?.lessThan(entry.amount) &&
      shareAmount.greaterThan(new SafeDecimal(entry.amount).times(0.9))
        ? shareAmount.toFixed()
        : undefined,
    share:
      // The selected share stays, although the maximum follows the market.
      (entry.kind !== 'grid' && entry.share) ||
      shareOfAmount(
        entry.amount,
        new SafeDecimal(whole ?? 0).div(parts || 1),
        partOf(whole, entry.investSide),
      ),
    takeShare: useStableCallback((chosen: number) => {
      const amount = partOf(maximum, shareUnit)(chosen);
      change({ share: chosen, investSide: shareUnit, amount: amount.isZero() ? '' : amount.toFixed() });
    }),
    canTake: Number(maximum) > 0 && parts >= 1,
  };
};

interface Options extends Shared {
  bboState: BBOState;
  title: string;
}

/** The figures of an order at current prices, and whether it can be submitted. */
export const useOrderFooter = ({ symbol, entry: typed, bboState, title, change }: Options) => {
  const asset = useCustomAssets(useHasFuturesAccount());
  const isByBook = typed.kind === 'limit' && bboState.isOn;
  const book = useLiveBook(symbol, isByBook);
  const best = book && getBBOPrice(typed.side, bboState.tier, book)?.toFixed(symbol.precision);
  const entry = isByBook ? { ...typed, price: best ?? '' } : typed;
  const { side, chase } = entry;
  const farthest = best && chase.isOn ? chaseLimitOf(chase, side, best, symbol.precision) : undefined;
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
    // For the same reason, the amount isn't compared with the balance then.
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
