// Simulates how trailing orders follow the price.

import type { PriceSeries } from '../../market/market';
import type { ExchangeCore } from '../core';
import { formatMoney, type Money, money } from '../money';

interface Trail {
  line: PriceSeries;
  /** `up` follows a rising price, with the highest as the best one, and acts when it falls back; `down` is the opposite. */
  way: 'up' | 'down';
  /** Distance from the best price at which to act. */
  distanceFrom: (bestPrice: Money) => Money;
  /** Called with the best price at the start and after each update. */
  moved?: (bestPrice: Money) => void;
  act: () => void;
}

/** The best price is only updated after a move by a fiftieth of the distance, to limit the number of updates. */
const steps = 50n;

/** Follows the best price, and acts when the price has moved back by the distance. Returns the function to stop it. */
export const followBestPrice = (
  { events, market }: ExchangeCore,
  { line, way, distanceFrom, moved, act }: Trail,
) => {
  let stops: (() => void)[] = [];
  const stop = () => {
    for (const cancel of stops) cancel();
    stops = [];
  };
  const follow = () => {
    stop();
    const bestPrice = money(market.priceOn(line, events.now()).toFixed(line.pair.decimals));
    moved?.(bestPrice);
    const distance = distanceFrom(bestPrice);
    const [forward, backward] = way === 'up' ? (['above', 'below'] as const) : (['below', 'above'] as const);
    const sign = way === 'up' ? 1n : -1n;
    const at = (side: typeof forward, price: Money, action: () => void) =>
      events.atPrice(line, side, Number(formatMoney(price)), action);
    stops = [
      at(forward, bestPrice + (sign * distance) / steps, follow),
      at(backward, bestPrice - sign * distance, () => {
        stop();
        act();
      }),
    ];
  };
  follow();
  return stop;
};
