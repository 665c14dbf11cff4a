import { isNonZero } from '@/earn/dual/figures';
import { DualCoinType } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { getDualOrderInvestInfo } from './orderInfo';
import type { DualOrderRecord } from './orderTerms';
import { payoutOfOrder } from './payouts';

/** Average price of the conversion, interest included, in the quote coin per base coin. Undefined if nothing was converted. */
export const averagePriceOf = (order: DualOrderRecord): string | undefined => {
  const payout = payoutOfOrder(order);
  if (!payout?.isConverted) return undefined;
  const { value } = getDualOrderInvestInfo(order);
  const isSale = order.dual_type === DualCoinType.base;
  // A sale invests coins and pays out the quote coin, a purchase the other way round.
  const [money, coins] = isSale ? [payout.amount, value] : [value, payout.amount];
  // As precise as the settlement price that it is compared with.
  const decimals = order.delivery_price?.split('.')[1]?.length ?? 8;
  return isNonZero(coins) ? new SafeDecimal(money).div(coins).toDecimalPlaces(decimals).toFixed() : undefined;
};
