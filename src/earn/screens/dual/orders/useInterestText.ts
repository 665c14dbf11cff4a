import { getDualOrderConvertInfo } from '@/earn/dual/orders/orderInfo';
import { type DualOrder, isBeingPlaced } from '@/earn/dual/orders/orderTerms';
import { payoutOfOrder } from '@/earn/dual/orders/payouts';
import { getRoundArbitrageInterest } from '@/earn/dual/orders/roundProfit';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useUserAmountText } from '@/earn/screens/dual/useUserAmountText';

/** Interest of an investment: paid if it has ended, otherwise expected. For trial money, this is what the user keeps. */
export const useInterestText = (order: DualOrder): string => {
  const { num } = useDualTexts();
  const userAmountText = useUserAmountText();
  if (payoutOfOrder(order)) {
    const { profit, profitCoin } = getDualOrderConvertInfo(order, num);
    return userAmountText(profit, profitCoin);
  }
  // The final amount isn't known yet.
  if (isBeingPlaced(order)) return '--';
  const { display, unit } = getRoundArbitrageInterest(order);
  return userAmountText(display, unit);
};
