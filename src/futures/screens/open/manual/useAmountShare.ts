import { shareOfAmount } from '@/component/choice/shareOfAmount';
import { useStableCallback } from '@/component/hooks/useStableCallback';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { costDecimals } from '@/order/submit/TradeValidator';
import type { InvestSymbolSide } from '@/order/terms';
import type { OrderEntry } from './orderEntry';

export interface FormProps {
  symbol: ExchangeSymbol;
  entry: OrderEntry;
  change: (part: Partial<OrderEntry>) => void;
}

interface Maximums {
  /** In the unit of the typed amount (`entry.investSide`). For a split order, the total of all parts. */
  maxOrder: string;
  /** Maximum quantity of an order that only closes, in the base coin. */
  closableQuantity: string | undefined;
}

/** Converts between the amount in the form and its share of the maximum, for the slider. */
export const useAmountShare = (
  { symbol, entry, change }: FormProps,
  { maxOrder, closableQuantity }: Maximums,
) => {
  // `selectedShare` is 0 if the amount was typed.
  const { amount, share: selectedShare, investSide, isClosing } = entry;
  const isSplit = entry.kind === 'grid';
  // The amount in the form is that of each part of a split order.
  const orderCount = isSplit ? Number(entry.count) : 1;
  /** Amount of each order for a share of `max`. */
  const amountPerOrder = (max: string | undefined, unit: InvestSymbolSide, share: number) =>
    new SafeDecimal(max ?? 0)
      .times(share)
      .div(orderCount || 1)
      .toDecimalPlaces(unit === 'base' ? symbol.amount : costDecimals(symbol), SafeDecimal.ROUND_DOWN);

  // Shares of a position are taken in coins, so that 100% leaves no remainder whatever the price.
  const selectableMax = isClosing ? closableQuantity : maxOrder;
  const amountOfShare = (share: number) =>
    amountPerOrder(selectableMax, isClosing ? 'base' : investSide, share);

  const shareOfCurrentAmount = () => {
    // `closableQuantity` is in the base coin, so it can only be compared with an amount in the same unit.
    const max = isClosing && investSide === 'base' ? closableQuantity : maxOrder;
    const maxPerOrder = new SafeDecimal(max ?? 0).div(orderCount || 1);
    return shareOfAmount(amount, maxPerOrder, (share) => amountPerOrder(max, investSide, share));
  };
  const getDisplayedShare = () => {
    // The amount of a split order can change after the user has selected a share: see `reducedAmount`.
    if (isSplit || !selectedShare) return shareOfCurrentAmount();
    // A selected share stays, although the maximum follows the market.
    return selectedShare;
  };

  const getReducedAmount = () => {
    if (!isSplit || !selectedShare) return undefined;
    const currentAmount = amountOfShare(selectedShare);
    if (!currentAmount.lessThan(amount)) return undefined;
    // The maximum also depends on the prices of the order. A large decrease means that the user is still typing one of them.
    const isSmallDecrease = currentAmount.greaterThan(new SafeDecimal(amount).times(0.9));
    return isSmallDecrease ? currentAmount.toFixed() : undefined;
  };

  return {
    /** New amount of a split order if the selected share is slightly less by now, as the balance changes with open positions. */
    reducedAmount: getReducedAmount(),
    share: getDisplayedShare(),
    takeShare: useStableCallback((share: number) => {
      const selectedAmount = amountOfShare(share);
      change({
        share,
        sliderUnit: isClosing ? 'base' : undefined,
        amount: selectedAmount.isZero() ? '' : selectedAmount.toFixed(),
      });
    }),
    /** Whether the user can select a share. */
    canTakeShare: Number(selectableMax) > 0 && orderCount >= 1,
  };
};
