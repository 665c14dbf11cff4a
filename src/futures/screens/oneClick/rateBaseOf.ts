import { addedMarginOf } from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';

/**
 * The initial investment, to which the return of a position refers. Undefined if no margin was added or withdrawn since: the card then
 * shows the same amount already, so it isn't named beside the return.
 */
export const rateBaseOf = (order: OneClickOrder) =>
  addedMarginOf(order).isZero() ? undefined : order.quote_invest;
