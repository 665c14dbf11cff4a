import { getRoundArbitrageInterest } from '../../../dual/orders/cycle';
import { outcomeOf } from '../../../dual/orders/comesBack';
import { getDualOrderConvertInfo } from '../../../dual/orders/orderInfo';
import { type DualOrder, isBeingPlaced } from '../../../dual/terms';
import { useDualWords } from '../useDualWords';
import { useOwnMoney } from '../useOwnMoney';

/** What an investment earns, without what was put in: where the money was lent, this is what its user keeps. */
export const useKept = (order: DualOrder): string => {
  const { $num } = useDualWords();
  const own = useOwnMoney();
  if (outcomeOf(order)) {
    const { profit, profitCoin } = getDualOrderConvertInfo(order, $num);
    return own(profit, profitCoin);
  }
  if (isBeingPlaced(order)) return '--';
  const { display, unit } = getRoundArbitrageInterest(order);
  return own(display, unit);
};
