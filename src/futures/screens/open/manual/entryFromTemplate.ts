import type { OrderTemplate } from '@/futures/pair/orderTemplate';
import { type EnteredFields, withoutAmount } from './orderEntry';

/**
 * Applies an order template from another page. Clears the amount and keeps fields that the template lacks, except for the range
 * and number of a split order. The order book doesn't replace the prices of the template.
 *
 * `template.orderType` selects the order type in the form. `template.type` only selects its variant: "POST" makes a limit order
 * post-only, and "LIMIT" makes a trigger place a limit order.
 */
export const entryFrom = (template: OrderTemplate, last: EnteredFields): EnteredFields => {
  const kind = template.orderType ?? last.kind;
  const result: EnteredFields = {
    ...last,
    kind,
    side: template.side ?? last.side,
    ...withoutAmount,
    chosenPrices: ['price', 'triggerPrice'],
    isSent: false,
  };
  if (template.tpsl) result.hasExits = true;
  const price = template.price ?? last.price;
  if (kind === 'limit') return { ...result, price, isPostOnly: template.type === 'POST' };
  if (kind === 'trigger')
    return {
      ...result,
      price,
      triggerPrice: template.trigger_price ?? last.triggerPrice,
      triggerPriceType: template.trigger_price_type ?? last.triggerPriceType,
      isThenLimit: template.type === 'LIMIT',
    };
  if (kind === 'market') return result;
  const {
    grid_low: low = '',
    grid_high: high = '',
    grid_count: count = '',
    grid_type: steps = last.steps,
  } = template;
  return { ...result, low, high, count: String(count), steps };
};
