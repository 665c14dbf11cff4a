import { isSome } from '@/earn/dual/figures';
import { DualCoinType, type DualOrderRecord } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { getDualOrderInvestInfo } from './orderInfo';
import { outcomeOf } from './settlementPayouts';

/** What one base coin has cost or brought, interest included, as a decimal text; nothing where none was exchanged. */
export const averagePriceOf = (order: DualOrderRecord): string | undefined => {
  const outcome = outcomeOf(order);
  if (!outcome?.isExchanged) return undefined;
  const { value } = getDualOrderInvestInfo(order);
  const isSale = order.dual_type === DualCoinType.base;
  const [money, coins] = isSale ? [outcome.amount, value] : [value, outcome.amount];
  // As precise as the price that it is compared with.
  const decimals = order.delivery_price?.split('.')[1]?.length ?? 8;
  return isSome(coins) ? new SafeDecimal(money).div(coins).toDecimalPlaces(decimals).toFixed() : undefined;
};
