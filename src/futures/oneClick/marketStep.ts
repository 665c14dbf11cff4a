import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { heldBy, isHistoryOrder, isNotFullFilledOrder } from './figures';
import type { OneClickPosition } from './OneClickPosition';

/** What trades at the market step by step, so as not to move the price: by the words with which a step's slippage is changed. */
const marketSteps = ['open', 'add_position', 'reduce_position', 'close'] as const;
export type MarketStep = (typeof marketSteps)[number];

/** What a position is busy with; nothing for one at rest. */
export const stepOf = (order: OneClickPosition): MarketStep | undefined => {
  if (isHistoryOrder(order) || isNotFullFilledOrder(order)) return undefined;
  const told = marketSteps.find((step) => step === order.sub_state);
  // Where the step isn't named, money that is still to be filled says that one is under way.
  return told ?? (Number(order.open_position_remain_quote_amount) > 0 ? 'open' : undefined);
};

/** How far a step has come, in the pair's quantities; NaN where that isn't told. `price` is that of now. */
export const progressOf = (order: OneClickPosition, step: MarketStep, price?: Numeric) => {
  const held = heldBy(order).abs();
  if (step === 'open' || step === 'add_position') {
    const left = new SafeDecimal(orNaN(order.open_position_remain_quote_amount)).div(orNaN(price));
    return { filled: held, left, whole: held.plus(left) };
  }
  const opened = new SafeDecimal(orNaN(order.side === 'BUY' ? order.qty_long : order.qty_short)).abs();
  // How much a part is that shall go isn't told.
  return step === 'close'
    ? { filled: opened.minus(held), left: held, whole: opened }
    : { filled: opened.minus(held), left: new SafeDecimal(Number.NaN), whole: new SafeDecimal(Number.NaN) };
};
