// Simulates the price levels at which futures positions are closed.

import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { isJsonObject, type JsonObject, jsonObjectsIn } from '../../../market/wire';
import type { TradingDesk } from '../../bots/bot';
import { futuresFee } from '../../futures/position';
import { absolute, divide, type Money, multiply, parseMoney } from '../../money';
import type { PositionBook } from '../positionBook';

/** Parses take-profit and stop-loss, which requests contain as an object or as JSON text. */
export const parseStops = (value: unknown): JsonObject => {
  if (isJsonObject(value)) return value;
  if (typeof value !== 'string' || !value) return {};
  try {
    const settings: unknown = JSON.parse(value);
    return isJsonObject(settings) ? settings : {};
  } catch {
    throw new RejectedRequestError(-3003, 'unreadable stops');
  }
};

export interface WatchedPosition {
  desk: TradingDesk;
  book: PositionBook;
  /** Balance of the position without unrealized profit. */
  balance: () => Money;
  /** Investment and margin, minus withdrawals. */
  netDeposits: () => Money;
  /** The investment without additional margin. */
  invest: Money;
  /** `part` is the quantity to close, by default the whole position. Without `slippage`, the price is unlimited. */
  close: (stopType: 'profit' | 'loss', part?: Money, slippage?: unknown) => void;
  /** Whether a trailing stop was following the price before, so that it continues at once instead of waiting for its start. */
  hasBegun: boolean;
  /**
   * Called when a trailing stop starts to follow the price. Don't restart its watch after later changes of the position, as it
   * would lose the best price so far.
   */
  onBegin: () => void;
}

/** Price at which closing the position has this profit after the fee. */
const priceFor = (
  { book, balance, netDeposits }: Pick<WatchedPosition, 'book' | 'balance' | 'netDeposits'>,
  profit: Money,
): Money => {
  const size = book.size();
  // Solves: balance + size × (price - entry) - fee × price = net deposits + profit.
  const fee = multiply(absolute(size), futuresFee.taker);
  return divide(profit + netDeposits() + multiply(size, book.entry()) - balance(), size - fee);
};

/**
 * Price at which a stop triggers. `details` has one entry, whose `value` is a price, an amount of profit, or a profit relative to
 * the investment, depending on `mode`. Losses are negative; a stop-loss with a positive value locks in profit. Returns 0 for
 * trailing stops, and without a position.
 */
export const stopPriceOf = (
  position: Omit<WatchedPosition, 'close' | 'hasBegun' | 'onBegin'>,
  { mode, details }: JsonObject,
): Money => {
  const [detail] = jsonObjectsIn(details);
  const value = parseMoney(detail?.value);
  if (!value || mode === 'simple_price') return value ?? 0n;
  if (!position.book.size()) return 0n;
  return priceFor(position, mode === 'simple_amount' ? value : multiply(position.invest, value));
};

/** Watches the stops of a position, by price or by profit relative to the investment. Returns the function to stop this. */
export const watchPositionStops = (position: WatchedPosition, settings: JsonObject) => {
  const { desk, book, invest, close, hasBegun, onBegin } = position;
  const stops: (() => void)[] = [];
  const isLong = book.size() > 0n;
  const watchStop = (stopType: 'profit' | 'loss', stop: JsonObject) => {
    // `amount` is the quantity to close, by default the whole position.
    const { mode, trailing, amount, slippage } = stop;
    const act = () => close(stopType, parseMoney(amount) || undefined, slippage);
    const priceSide = isLong === (stopType === 'profit') ? 'above' : 'below';
    if (mode === 'simple_trailing' && isJsonObject(trailing)) {
      // `draw_down` is a fraction of the price, `trigger_rate` the profit that starts the trailing, as a fraction of `invest`.
      const distance = parseMoney(trailing.draw_down) ?? 0n;
      const activation = parseMoney(trailing.trigger_rate);
      const startTrailing = () => {
        onBegin();
        stops.push(desk.trail(isLong ? 'up' : 'down', distance, act));
      };
      if (!distance) return;
      if (!activation || hasBegun) startTrailing();
      else {
        const startPrice = priceFor(position, multiply(invest, activation));
        stops.push(desk.atPrice(isLong ? 'above' : 'below', startPrice, startTrailing));
      }
    } else {
      const price = stopPriceOf(position, stop);
      if (price) stops.push(desk.atPrice(priceSide, price, act));
    }
  };
  for (const stopType of ['profit', 'loss'] as const) {
    const stop = settings[stopType];
    if (isJsonObject(stop)) watchStop(stopType, stop);
  }
  return () => {
    for (const stop of stops) stop();
  };
};
