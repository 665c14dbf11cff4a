// Simulates the price limit for opening a grid.

import type { JsonObject } from '../../../market/wire';
import { formatMoney, type Money, money, multiply, parseMoney } from '../../money';

const one = money(1);

/**
 * Long grids open at or below their buy limit, short ones at or above their sell limit. Returns the price for which a grid has to
 * wait, or undefined if it can start now.
 */
export const awaitedPrice = (settings: JsonObject, price: Money) => {
  const maxPrice = parseMoney(settings.open_position_buy_limit) ?? 0n;
  const minPrice = parseMoney(settings.open_position_sell_limit) ?? 0n;
  if (price < minPrice) return { side: 'above', level: minPrice } as const;
  return maxPrice > 0n && price > maxPrice ? ({ side: 'below', level: maxPrice } as const) : undefined;
};

/** Moves the limit to the latest price plus or minus a slippage (a fraction), so that a waiting grid can start. */
export const widenLimit = (settings: JsonObject, price: Money, slippage: unknown) => {
  const slippageRatio = parseMoney(slippage) ?? 0n;
  if (settings.open_position_buy_limit)
    settings.open_position_buy_limit = formatMoney(multiply(price, one + slippageRatio));
  else settings.open_position_sell_limit = formatMoney(multiply(price, one - slippageRatio));
};
