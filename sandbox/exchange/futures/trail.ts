import type { Line } from '../../market/market';
import type { Core } from '../core';
import { type Money, money, textOf } from '../money';

interface Trail {
  line: Line;
  /** `up` follows a rising price and acts when it falls back; `down` the other way round. */
  way: 'up' | 'down';
  /** How far the price may turn back from its best. */
  distanceFrom: (peak: Money) => Money;
  moved?: (peak: Money) => void;
  act: () => void;
}

/** The best price is followed in steps of this part of the distance, however often the price changes. */
const steps = 50n;

/** Follows a price, and acts when it turns back too far. */
export const trail = ({ events, market }: Core, { line, way, distanceFrom, moved, act }: Trail) => {
  let stops: (() => void)[] = [];
  const stop = () => {
    for (const take of stops) take();
    stops = [];
  };
  const follow = () => {
    stop();
    const peak = money(market.priceOn(line, events.now()).toFixed(line.pair.decimals));
    moved?.(peak);
    const distance = distanceFrom(peak);
    const [ahead, behind] = way === 'up' ? (['above', 'below'] as const) : (['below', 'above'] as const);
    const sign = way === 'up' ? 1n : -1n;
    const at = (side: typeof ahead, price: Money, then: () => void) =>
      events.atPrice(line, side, Number(textOf(price)), then);
    stops = [
      at(ahead, peak + (sign * distance) / steps, follow),
      at(behind, peak - sign * distance, () => {
        stop();
        act();
      }),
    ];
  };
  follow();
  return stop;
};
