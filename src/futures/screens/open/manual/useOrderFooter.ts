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
const hasAssets = ({ symbol, quote }: ExchangeSymbol, asset: CustomAsset): boolean => {
  // In multi-asset mode, all coins except the demo currency are used as margin, and the equity is their value in USDT.
  const isMulti = asset.assets_margin_mode === 'MULTI' && !isVirtualSymbol(symbol);
  const balance = isMulti ? asset.quoteRisks[0]?.multi_mode_equity : asset.balanceMap[quote]?.assets;
  const decimals = getFuturesCoinPrecision(isMulti ? 'USDT' : quote);
  // A missing coin has no balance. An unknown balance counts as funds, so that the user isn't asked for a deposit.
  return !new SafeDecimal(balance ?? 0)
    .toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN)
    .lessThanOrEqualTo(0);
};

interface FormProps {
  symbol: ExchangeSymbol;
  entry: OrderEntry;
  change: (part: Partial<OrderEntry>) => void;
}

/**
 * Converts between the typed amount and its share of the maximum. `maxOrder` is in the unit of the typed amount
 * (`entry.investSide`), `closableQuantity` in the base coin.
 */
const useShare = (
  { symbol, entry, change }: FormProps,
  { maxOrder, closableQuantity }: { maxOrder: string; closableQuantity: string | undefined },
) => {
  /** Number of parts of a split order (`grid`). */
  const orderCount = entry.kind === 'grid' ? Number(entry.count) : 1;
  // Shares of a position are taken in coins, so that 100% leaves no remainder whatever the price.
  const shareUnit = entry.isClosing ? 'base' : entry.investSide;
  /** Maximum in `shareUnit`, from which the amount for a selected share is calculated. */
  const maximum = entry.isClosing ? closableQuantity : maxOrder;
  /** Amount of each part of a split order for a share of the maximum. */
  const amountPerOrder =
    (total: string | undefined, investSide: typeof shareUnit) => (selectedShare: number) =>
      new SafeDecimal(total ?? 0)
        .times(selectedShare)
        .div(orderCount || 1)
        .toDecimalPlaces(
          investSide === 'base' ? symbol.amount : costDecimals(symbol),
          SafeDecimal.ROUND_DOWN,
        );
  /** Maximum in `entry.investSide`, from which the share of a typed amount is calculated. */
  const total = entry.isClosing && entry.investSide === 'base' ? closableQuantity : maxOrder;
  const shareAmount = entry.share ? amountPerOrder(maximum, shareUnit)(entry.share) : undefined;
  return {
    /**
     * The amount for the selected share of a split order, if it has become slightly smaller: the balance changes with open
     * positions. Larger differences are ignored, as they come from a half-typed price.
     */
    reducedAmount:
      entry.kind === 'grid' &&
      shareAmount?.lessThan(entry.amount) &&
      shareAmount.greaterThan(new SafeDecimal(entry.amount).times(0.9))
        ? shareAmount.toFixed()
        : undefined,
    share:
      // The selected share stays, although the maximum follows the market. Split orders show the share of the current amount.
      (entry.kind !== 'grid' && entry.share) ||
      shareOfAmount(
        entry.amount,
        new SafeDecimal(total ?? 0).div(orderCount || 1),
        amountPerOrder(total, entry.investSide),
      ),
    takeShare: useStableCallback((selectedShare: number) => {
      const amount = amountPerOrder(maximum, shareUnit)(selectedShare);
      change({
        share: selectedShare,
        closedUnit: entry.isClosing ? 'base' : undefined,
        amount: amount.isZero() ? '' : amount.toFixed(),
      });
    }),
    /** Whether the user can select a share. */
    canTake: Number(maximum) > 0 && orderCount >= 1,
  };
};

interface Options extends FormProps {
  bboState: BBOState;
  title: string;
}

/** The figures of an order at current prices, and whether it can be submitted. */
export const useOrderFooter = ({ symbol, entry: formEntry, bboState, title, change }: Options) => {
  const asset = useCustomAssets(useHasFuturesAccount());
  const isPricedByBook = formEntry.kind === 'limit' && bboState.isOn;
  const book = useLiveBook(symbol, isPricedByBook);
  const bestPrice = book && getBBOPrice(formEntry.side, bboState.tier, book)?.toFixed(symbol.precision);
  const entry = isPricedByBook ? { ...formEntry, price: bestPrice ?? '' } : formEntry;
  const { side, chase } = entry;
  /** Last price up to which an order that follows the order book is moved. */
  const farthest =
    bestPrice && chase.isOn ? chaseLimitOf(chase, side, bestPrice, symbol.precision) : undefined;
  const order = useSubmit({
    symbol,
    entry,
    title,
    change,
    level: isPricedByBook ? { tier: bboState.tier, isChasing: chase.isOn, farthest } : undefined,
  });
  const isOrdering = useBusy(futuresOrderLockKey(symbol.symbol));
  const isChanging = useBusy(settingsLockKey(symbol.symbol));
  const { reducedAmount, ...share } = useShare(
    { symbol, entry, change },
    { maxOrder: order.maxAmount.toFixed(), closableQuantity: order.closable?.toFixed() },
  );
  // The amount stays while an order is pending or without a response, as that has already reduced the balance. It also stays
  // while the price range of a split order is incomplete.
  const amount = isOrdering || order.isUnanswered || order.isMaxProvisional ? undefined : reducedAmount;
  useEffect(() => {
    if (amount !== undefined) change({ amount });
  }, [amount, change]);
  return {
    ...order,
    entry,
    ...share,
    // Hidden after an order was sent, until the user changes the form (`isSent`). A pending order, or one without a response, has
    // already reduced the balance, so the amount isn't compared with it.
    complaint:
      Number(entry.amount) > 0 && !entry.isSent && !isOrdering && !order.isUnanswered
        ? order.broken?.message
        : undefined,
    isOrdering,
    // An order depends on the leverage, and on the price from the order book.
    isBlocked: isChanging || (isPricedByBook && bestPrice === undefined),
    // The account has no funds for the pair. The form then offers a transfer instead of an order.
    isEmpty: asset !== undefined && !asset.positionMap[symbol.symbol]?.length && !hasAssets(symbol, asset),
  };
};
