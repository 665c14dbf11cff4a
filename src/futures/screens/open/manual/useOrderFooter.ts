import { useBusy } from '@/change/busy';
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
import { type FormProps, useAmountShare } from './useAmountShare';
import { useSubmit } from './useSubmit';

/** Whether the futures account has any funds for the pair. */
const hasAssets = ({ symbol, quote }: ExchangeSymbol, asset: CustomAsset): boolean => {
  // In multi-asset mode, all coins except the demo currency are used as margin, and the equity is their value in USDT.
  const isMulti = asset.assets_margin_mode === 'MULTI' && !isVirtualSymbol(symbol);
  const balance = isMulti ? asset.quoteRisks[0]?.multi_mode_equity : asset.balanceMap[quote]?.assets;
  const decimals = getFuturesCoinPrecision(isMulti ? 'USDT' : quote);
  // A missing coin has no balance.
  const displayedBalance = new SafeDecimal(balance ?? 0).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN);
  // An unknown balance counts as funds, so that the user isn't asked for a deposit.
  return displayedBalance.isNaN() || displayedBalance.greaterThan(0);
};

interface Options extends FormProps {
  bboState: BBOState;
  title: string;
}

/** The figures of an order at current prices, and whether it can be submitted. */
export const useOrderFooter = ({ symbol, entry: formEntry, bboState, title, change }: Options) => {
  const asset = useCustomAssets(useHasFuturesAccount());
  // The user can let the order book set the limit price: "BBO" stands for the best bid and offer.
  const isPricedByBook = formEntry.kind === 'limit' && bboState.isOn;
  const book = useLiveBook(symbol, isPricedByBook);
  const bestPrice = book && getBBOPrice(formEntry.side, bboState.tier, book)?.toFixed(symbol.precision);
  const entry = isPricedByBook ? { ...formEntry, price: bestPrice ?? '' } : formEntry;
  const { side, chase } = entry;
  /** With `chase`, the order follows the order book until it is filled, but not beyond this price. Undefined without a limit. */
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
  /** An order is pending, or its response was lost. It may already have reduced the balance. */
  const mayHaveOrdered = isOrdering || order.isUnanswered;
  const share = useAmountShare(
    { symbol, entry, change },
    {
      maxOrder: order.maxAmount.toFixed(),
      closableQuantity: order.closable?.toFixed(),
      isMaxReliable: !mayHaveOrdered && !order.isMaxProvisional,
    },
  );
  const getAmountError = () => {
    // After an order was sent (`isSent`), errors are hidden until the user changes the form.
    if (entry.isSent || mayHaveOrdered) return undefined;
    const { broken: exceededLimit } = order;
    return Number(entry.amount) > 0 ? exceededLimit?.message : undefined;
  };
  return {
    ...order,
    entry,
    ...share,
    amountError: getAmountError(),
    isOrdering,
    // An order depends on the leverage, and on the price from the order book.
    isBlocked: isChanging || (isPricedByBook && bestPrice === undefined),
    // The account has no funds for the pair. The form then offers a transfer instead of an order.
    isEmpty: asset !== undefined && !asset.positionMap[symbol.symbol]?.length && !hasAssets(symbol, asset),
  };
};
