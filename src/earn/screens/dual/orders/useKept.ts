/*
 * Turns an order into the text of its interest, from conversion figures if it has an outcome and
 * from the round's interest otherwise.
 */
import { getRoundArbitrageInterest } from '@/earn/dual/orders/cycle';
import { getDualOrderConvertInfo } from '@/earn/dual/orders/orderInfo';
import { outcomeOf } from '@/earn/dual/orders/settlementPayouts';
import { type DualOrder, isBeingPlaced } from '@/earn/dual/terms';
import { useDualWords } from '@/earn/screens/dual/useDualWords';
import { useOwnMoney } from '@/earn/screens/dual/useOwnMoney';

/** Interest of an investment. For trial money, this is what the user keeps. */
export const useKept = (order: DualOrder): string => {
  const { num } = useDualWords();
  const own = useOwnMoney();
  // An outcome takes precedence over the other cases, so the estimate below is never shown for an
  // order that has one.
  if (outcomeOf(order)) {
    const { profit, profitCoin } = getDualOrderConvertInfo(order, num);
    return own(profit, profitCoin);
  }
  // Must come before the calculation below, which would otherwise show a figure for an order still
  // being placed.
  if (isBeingPlaced(order)) return '--';
  const { display, unit } = getRoundArbitrageInterest(order);
  return own(display, unit);
};
