// Moves the range of simulated grids with the price.

import type { JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/tradingDesk';
import { formatMoney, money } from '../../money';

/**
 * Moves the grid's range up once the price exceeds it by `moving_trailing_up_param`, a fraction. The new upper limit is above the
 * price by the same fraction. With `isFalling`, the range moves down in the same way. `placeGrid` must call this function again for
 * the new range. Returns the functions to stop this.
 */
export const moveWithPrice = (
  desk: TradingDesk,
  settings: JsonObject,
  placeGrid: () => void,
  { isFalling = false } = {},
): (() => void)[] => {
  const { decimals } = desk.pair;
  const [highPrice, lowPrice] = [Number(settings.top), Number(settings.bottom)];
  const distance = Number(settings.moving_trailing_up_param || 0);
  if (!highPrice || !distance) return [];
  const [limit, distanceFactor] = isFalling ? [lowPrice, 1 - distance] : [highPrice, 1 + distance];
  const move = () => {
    const factor = (Number(formatMoney(desk.price())) / limit) * distanceFactor;
    settings.top = (highPrice * factor).toFixed(decimals);
    settings.bottom = (lowPrice * factor).toFixed(decimals);
    placeGrid();
    desk.changed();
  };
  const triggerPrice = money((limit * distanceFactor).toFixed(decimals));
  return [desk.atPrice(isFalling ? 'below' : 'above', triggerPrice, move)];
};
