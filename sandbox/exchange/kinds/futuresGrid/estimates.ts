// Writes the estimates of simulated futures grids.

import { formatMoney } from '../../money';
import type { Leg } from './futuresLeg';
import type { liquidationPricesOf } from './liquidationPrices';

export const liquidationPricesToWire = (
  { up, down }: ReturnType<typeof liquidationPricesOf>,
  suffix = '',
) => ({
  [`estimate_liquidation_price_up${suffix}`]: formatMoney(up),
  [`estimate_liquidation_price_down${suffix}`]: formatMoney(down),
});

/** Fields of every preview: the liquidation prices before and after a change, and the position after it. */
export const estimatesToWire = (leg: Leg, stateAfter: ReturnType<Leg['preview']>) => ({
  ...liquidationPricesToWire(leg.preview().liquidationPrices),
  ...liquidationPricesToWire(stateAfter.liquidationPrices, '_after'),
  estimate_position_after: formatMoney(stateAfter.position.size),
  estimate_position_open_price_after: formatMoney(stateAfter.position.entry),
});
