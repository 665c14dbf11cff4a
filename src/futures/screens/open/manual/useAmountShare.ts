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
  // `share`: the fraction that the user has selected with the slider; 0 if the amount was typed.
  const { amount, share, investSide, isClosing } = entry;
  const isSplit = entry.kind === 'grid';
  // The amount in the form is that of each part of a split order.
  const orderCount = isSplit ? Number(entry.count) : 1;
  /** Amount of each order for a share of `max`. */
  const amountPerOrder = (max: string | undefined, unit: InvestSymbolSide, selectedShare: number) =>
    new SafeDecimal(max ?? 0)
      .times(selectedShare)
      .div(orderCount || 1)
      .toDecimalPlaces(unit === 'base' ? symbol.amount : costDecimals(symbol), SafeDecimal.ROUND_DOWN);

  // Shares of a position are taken in coins, so that 100% leaves no remainder whatever the price.
  const selectableMax = isClosing ? closableQuantity : maxOrder;
  const amountOfSelected = (selectedShare: number) =>
    amountPerOrder(selectableMax, isClosing ? 'base' : investSide, selectedShare);

  const shareOfTyped = () => {
    // `closableQuantity` is in the base coin, so it can only be compared with an amount in the same unit.
    const max = isClosing && investSide === 'base' ? closableQuantity : maxOrder;
    const maxPerOrder = new SafeDecimal(max ?? 0).div(orderCount || 1);
    return shareOfAmount(amount, maxPerOrder, (fraction) => amountPerOrder(max, investSide, fraction));
  };

  const getReducedAmount = () => {
    if (!isSplit || !share) return undefined;
    const currentAmount = amountOfSelected(share);
    // The maximum also depends on the prices of the order. While the user is typing one, it can drop much further: the amount must
    // not follow then.
    const isSlightlyLess =
      currentAmount.lessThan(amount) && currentAmount.greaterThan(new SafeDecimal(amount).times(0.9));
    return isSlightlyLess ? currentAmount.toFixed() : undefined;
  };

  return {
    /** Set if the selected share of a split order has become slightly less: the balance changes with open positions. */
    reducedAmount: getReducedAmount(),
    // A selected share stays, although the maximum follows the market. Split orders show the share of the current amount.
    share: !isSplit && share ? share : shareOfTyped(),
    takeShare: useStableCallback((selectedShare: number) => {
      const selectedAmount = amountOfSelected(selectedShare);
      change({
        share: selectedShare,
        sliderUnit: isClosing ? 'base' : undefined,
        amount: selectedAmount.isZero() ? '' : selectedAmount.toFixed(),
      });
    }),
    /** Whether the user can select a share. */
    canTakeShare: Number(selectableMax) > 0 && orderCount >= 1,
  };
};
