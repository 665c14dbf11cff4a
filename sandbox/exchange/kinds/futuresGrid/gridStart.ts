// Simulates when a futures grid starts.

import { stocksTradedFrom } from '../../../market/catalogue/stockHours';
import type { JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/tradingDesk';
import { type Money, parseMoney } from '../../money';
import { createWatches } from '../watches';

/** Calls `start` once the stock market is open, for pairs of stocks, and the price has reached the start price, if there is one. */
export const createGridStart = (desk: TradingDesk, settings: JsonObject, start: () => void) => {
  const watches = createWatches();
  /** The side of the start price on which the grid starts. */
  const startSideOf = (startPrice: Money) => {
    const direction = settings.condition_direction;
    if (direction) return String(direction) === '-1' ? 'below' : 'above';
    return startPrice > desk.price() ? 'above' : 'below';
  };
  const startNow = () => {
    watches.stopWatching();
    start();
  };
  /** Call this again after a change of the start price. */
  const schedule = () => {
    const openingTime = desk.pair.tags.includes('us_token_contract') ? stocksTradedFrom(desk.now()) : 0;
    const startPrice = parseMoney(settings.condition);
    if (openingTime > desk.now())
      watches.begin(() => [
        desk.at(openingTime, () => {
          schedule();
          desk.changed();
        }),
      ]);
    else if (startPrice)
      watches.begin(() => [
        desk.atPrice(startSideOf(startPrice), startPrice, () => {
          startNow();
          desk.changed();
        }),
      ]);
    else startNow();
  };
  return { schedule, stopWatching: watches.stopWatching };
};
