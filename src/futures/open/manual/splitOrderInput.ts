import { GridUtils, type PriceSteps } from '@/futures/pair/gridPrices';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { TradeValidator } from '@/order/submit/TradeValidator';
import type { LivePrices, TypedOrder } from './calculateForm';

/** Input for a split order: limit orders that are spread over a price range. */
export interface SplitOrderInput extends Omit<TypedOrder, 'orderType' | 'price' | 'amount'> {
  low: string;
  high: string;
  count: number;
  steps: PriceSteps;
  /** Amount of each order: in the base coin, or in the quote coin if `investSide` is `quote` (value) or `cost` (margin). */
  amount: string;
}

/** Text ids. */
export type SplitOrderProblem =
  | ReturnType<typeof GridUtils.checkRequiredParamsEmpty>[number]
  | 'gird_price_range_error'
  | 'trade_grid_bottom_gt_cur_price'
  | 'trade_grid_top_lt_cur_price'
  | 'futures_grid_close_min_base';

/** Returns what is missing or invalid. Problems of single orders are found by `verifyCanGridTrade`. */
export const problemsOf = (input: SplitOrderInput, { curPrice }: LivePrices): SplitOrderProblem[] => {
  const { low, high, count, side, reduceOnly, amount, investSide, symbol } = input;
  const missing = GridUtils.checkRequiredParamsEmpty(high, low, count);
  if (missing.length) return missing;
  const [top, bottom] = [new SafeDecimal(high), new SafeDecimal(low)];
  if (!top.greaterThan(bottom) || count < 2) return ['gird_price_range_error'];

  // If the whole range is beyond the market price, all orders would be filled immediately.
  const current = new SafeDecimal(orNaN(curPrice));
  const isPriceKnown = current.greaterThan(0);
  if (isPriceKnown && side === 'BUY' && bottom.greaterThan(current))
    return ['trade_grid_bottom_gt_cur_price'];
  if (isPriceKnown && side === 'SELL' && top.lessThan(current)) return ['trade_grid_top_lt_cur_price'];

  // Only for quantities that close a position, the minimum doesn't depend on the price of each order.
  const haveSameMinimum = reduceOnly && investSide === 'base';
  const isAmountEntered = Number(amount) > 0;
  if (!haveSameMinimum || !isAmountEntered) return [];
  const [minQuantity] = TradeValidator.getLimitQtyRange(symbol, low, reduceOnly);
  return minQuantity.greaterThan(amount) ? ['futures_grid_close_min_base'] : [];
};
