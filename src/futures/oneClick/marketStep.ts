import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { isHistoryOrder, isNotFullFilledOrder, openQuantityOf } from './figures';
import type { OneClickOrder } from './OneClickOrder';

/**
 * Market orders of a one-click position are filled little by little, to limit their price impact. Until such an order is filled,
 * the position is in one of these steps. The names are those of slippage requests.
 */
const marketSteps = ['open', 'add_position', 'reduce_position', 'close'] as const;
export type MarketStep = (typeof marketSteps)[number];

/** Current step of a position's market order. Undefined without one. */
export const marketStepOf = (order: OneClickOrder): MarketStep | undefined => {
  if (isHistoryOrder(order)) return undefined;
  // A limit or trigger order still opens the position. `isNotFullFilledOrder` is always false for market orders.
  if (isNotFullFilledOrder(order)) return undefined;
  const reportedStep = marketSteps.find((step) => step === order.sub_state);
  if (reportedStep) return reportedStep;
  // If the step is missing, an unfilled amount means that the position is being opened.
  return Number(order.open_position_remain_quote_amount) > 0 ? 'open' : undefined;
};

/**
 * Progress of a step in the traded quantity, including what earlier steps have opened or closed. NaN if unknown. `price` converts
 * the value that isn't filled yet into a quantity.
 */
export const marketStepProgress = (order: OneClickOrder, step: MarketStep, price?: Numeric) => {
  const openQuantity = openQuantityOf(order).abs();
  if (step === 'open' || step === 'add_position') {
    // For an addition, `openQuantity` includes the position from before, so the progress doesn't start at 0.
    const left = new SafeDecimal(orNaN(order.open_position_remain_quote_amount)).div(orNaN(price));
    return { filled: openQuantity, left, whole: openQuantity.plus(left) };
  }
  // Everything that was opened, including parts that are closed now.
  const totalOpened = new SafeDecimal(orNaN(order.side === 'BUY' ? order.qty_long : order.qty_short)).abs();
  const filled = totalOpened.minus(openQuantity);
  if (step === 'close') return { filled, left: openQuantity, whole: totalOpened };
  // The server doesn't return the size of a partial close.
  const unknown = new SafeDecimal(Number.NaN);
  return { filled, left: unknown, whole: unknown };
};
