import { useEffect } from 'react';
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

interface Maximum {
  amount: string | undefined;
  unit: InvestSymbolSide;
}

interface Limits {
  /** Maximum in the unit of the typed amount (`entry.investSide`). For a split order, the total of all parts. */
  maxOrder: string;
  /** Maximum quantity of an order that only closes, in the base coin. */
  closableQuantity: string | undefined;
  /** `maxOrder` is neither reduced by the order itself, nor does it depend on prices that the user is still entering. */
  isMaxReliable: boolean;
}

/**
 * Keeps a split order within the balance, which changes with open positions: if the selected share becomes slightly less than the
 * amount in the form, the amount is reduced to it. `amountOfShare` is undefined while this isn't possible.
 */
const useReducedAmount = (
  amount: string,
  amountOfShare: SafeDecimal | undefined,
  change: FormProps['change'],
) => {
  // The maximum also depends on the prices of the order. A decrease by 10 % or more means that the user is still typing one.
  const isSlightlyLess =
    amountOfShare !== undefined &&
    amountOfShare.lessThan(amount) &&
    amountOfShare.greaterThan(new SafeDecimal(amount).times(0.9));
  const reducedAmount = isSlightlyLess ? amountOfShare.toFixed() : undefined;
  useEffect(() => {
    if (reducedAmount !== undefined) change({ amount: reducedAmount });
  }, [reducedAmount, change]);
};

/** Converts between the amount in the form and its share of the maximum, for the slider. */
export const useAmountShare = (
  { symbol, entry, change }: FormProps,
  { maxOrder, closableQuantity, isMaxReliable }: Limits,
) => {
  // `selectedShare` is 0 if the amount was typed.
  const { amount, share: selectedShare, investSide, isClosing } = entry;
  const isSplit = entry.kind === 'grid';
  // The amount in the form is that of each part of a split order.
  const orderCount = isSplit ? Number(entry.count) : 1;
  const amountPerOrder = (max: Maximum, share: number) =>
    new SafeDecimal(max.amount ?? 0)
      .times(share)
      .div(orderCount || 1)
      .toDecimalPlaces(max.unit === 'base' ? symbol.amount : costDecimals(symbol), SafeDecimal.ROUND_DOWN);

  const orderMax: Maximum = { amount: maxOrder, unit: investSide };
  // To close a position, the slider enters coins, whatever the unit of the field: 100% then leaves no remainder at any price.
  const sliderUnit = isClosing ? 'base' : undefined;
  const sliderMax: Maximum = sliderUnit ? { amount: closableQuantity, unit: sliderUnit } : orderMax;
  const amountOfShare = (share: number) => amountPerOrder(sliderMax, share);

  const shareOfCurrentAmount = () => {
    // The amount can only be compared with a maximum in the same unit.
    const max = sliderMax.unit === investSide ? sliderMax : orderMax;
    const maxPerOrder = new SafeDecimal(max.amount ?? 0).div(orderCount || 1);
    return shareOfAmount(amount, maxPerOrder, (share) => amountPerOrder(max, share));
  };
  const getDisplayedShare = () => {
    // The amount of a split order can be reduced after the user has selected a share.
    if (isSplit || !selectedShare) return shareOfCurrentAmount();
    // A selected share stays, although the maximum follows the market.
    return selectedShare;
  };
  const takeShare = useStableCallback((share: number) => {
    const selectedAmount = amountOfShare(share);
    change({
      share,
      sliderUnit,
      amount: selectedAmount.isZero() ? '' : selectedAmount.toFixed(),
    });
  });

  const canReduce = isSplit && selectedShare && isMaxReliable;
  useReducedAmount(amount, canReduce ? amountOfShare(selectedShare) : undefined, change);

  return {
    share: getDisplayedShare(),
    takeShare,
    /** Whether the user can select a share. */
    canTakeShare: Number(sliderMax.amount) > 0 && orderCount >= 1,
  };
};
