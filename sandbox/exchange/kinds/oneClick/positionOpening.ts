// Simulates how one-click positions wait for their price.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import type { JsonObject } from '../../../market/wire';
import type { TradingDesk } from '../../bots/tradingDesk';
import { followBookLevel, levelToWire, priceOfLevel, readLevel } from '../../futures/bookLevel';
import { tiersOf } from '../../futures/tiers';
import { formatMoney, type Money, parseMoney } from '../../money';

/** Milliseconds between the two parts of a large position. */
const partInterval = 5000;

interface Opening {
  desk: TradingDesk;
  isBuy: boolean;
  /** Value of the whole position. */
  value: Money;
  /** Opens a part of the position, at the limit price or at market price. */
  open: (part: 'half' | 'rest' | 'all', price?: Money) => void;
}

/**
 * Waits for the price at which a position opens: a limit, which can follow the order book, or a trigger price. Writes each new
 * price to `settings`, from which the position's record is created.
 */
export const awaitOpening = (settings: JsonObject, { desk, isBuy, value, open }: Opening) => {
  const mode = String(settings.mode).toLowerCase();
  const isLimit = mode === 'limit';
  // "Filled" also after a cancellation: no part is left to open.
  let state: 'Waiting' | 'PartialFilled' | 'Filled' = 'Filled';
  let stopWaiting: (() => void) | undefined;
  let stopChase: (() => void) | undefined;
  const stopWatching = () => {
    stopWaiting?.();
    stopChase?.();
  };

  const finish = (part: 'rest' | 'all', price?: Money) => {
    stopWatching();
    state = 'Filled';
    open(part, price);
  };
  const onPriceReached = (price: Money) => {
    // Limit orders above a fifth of the lowest risk tier are filled in two parts, so that partly filled positions occur, too.
    const isLarge = value > (tiersOf(desk.pair)[0]?.maxValue ?? 0n) / 5n;
    if (!isLimit || !isLarge) return finish('all', isLimit ? price : undefined);
    stopWatching();
    state = 'PartialFilled';
    stopWaiting = desk.at(desk.now() + partInterval, () => finish('rest', price));
    return open('half', price);
  };
  /** Buy limits wait for a fall, sell limits for a rise. A trigger price can be above or below the current price. */
  const waitFor = (price: Money) => {
    stopWaiting?.();
    const isAbove = isLimit ? !isBuy : price > desk.price();
    stopWaiting = desk.atPrice(isAbove ? 'above' : 'below', price, () => onPriceReached(price));
  };

  const level = isLimit ? readLevel(settings, desk.pair, isBuy) : undefined;
  const startPrice = parseMoney(settings.price) ?? (level && priceOfLevel(desk.core, level));
  // All other positions open immediately, at market price.
  if (startPrice && (isLimit || mode === 'trigger')) {
    state = 'Waiting';
    if (level?.isChasing) {
      // The first call comes immediately, and starts the wait.
      stopChase = followBookLevel(desk.core, level, (price) => {
        settings.price = formatMoney(price);
        waitFor(price);
        desk.changed();
      });
    } else waitFor(startPrice);
  } else open('all');

  return {
    state: () => state,
    isLimit,
    /** Record fields of the order book level that determines the price. */
    level: level && levelToWire(level),
    /** Changes the price at the user's request. `desk.changed()` isn't needed: the record is sent after each request. */
    move: (price: unknown) => {
      const newPrice = parseMoney(price);
      if (state !== 'Waiting' || !newPrice) throw new RejectedRequestError(-3004, 'the position is open');
      stopChase?.();
      settings.price = price;
      waitFor(newPrice);
    },
    /** Cancels the part that is not filled yet. */
    callOff: () => {
      stopWatching();
      state = 'Filled';
    },
  };
};
