// Simulates the price levels at which one-click positions are closed.

import { isJsonObject, type JsonObject, jsonObjectsIn } from '../../../market/wire';
import type { TradingDesk } from '../../bots/tradingDesk';
import { futuresFee } from '../../futures/position';
import { absolute, divide, type Money, multiply, parseMoney } from '../../money';
import type { PositionBook } from '../positionBook';
import { createWatches } from '../watches';

export interface WatchedPosition {
  desk: TradingDesk;
  book: PositionBook;
  /** Balance of the position without unrealized profit. */
  balance: () => Money;
  /** Investment and margin, minus withdrawals. */
  netDeposits: () => Money;
  /** The investment without additional margin. */
  investment: Money;
}

interface Callbacks {
  /** `part` is the quantity to close, by default the whole position. Without `slippage`, the price is unlimited. */
  close: (part?: Money, slippage?: unknown) => void;
  /** Called when a trailing stop starts to follow the price. */
  onFollow: () => void;
}

/** Price at which closing the position has this profit after the fee. */
const priceFor = ({ book, balance, netDeposits }: WatchedPosition, profit: Money): Money => {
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
export const stopPriceOf = (position: WatchedPosition, { mode, details }: JsonObject): Money => {
  const [detail] = jsonObjectsIn(details);
  const value = parseMoney(detail?.value);
  if (!value || mode === 'simple_price') return value ?? 0n;
  if (!position.book.size()) return 0n;
  return priceFor(position, mode === 'simple_amount' ? value : multiply(position.investment, value));
};

/**
 * Watches a stop of a position, and returns the function to cancel this.
 *
 * A trailing stop first waits for its start price, and then follows the best price. With `isFollowing`, it doesn't wait, because it
 * followed the price before.
 */
export const watchPositionStop = (
  position: WatchedPosition,
  stopType: 'profit' | 'loss',
  { mode, trailing, amount, slippage, details }: JsonObject,
  { isFollowing, close, onFollow }: Callbacks & { isFollowing: boolean },
): (() => void) => {
  const { desk, book, investment } = position;
  const watches = createWatches();
  const isLong = book.size() > 0n;
  const reach = () => close(parseMoney(amount) || undefined, slippage);

  if (mode === 'simple_trailing' && isJsonObject(trailing)) {
    // `draw_down` is a fraction of the price, `trigger_rate` the profit that starts the trailing, as a fraction of the investment.
    const [distance, startRate] = [parseMoney(trailing.draw_down), parseMoney(trailing.trigger_rate)];
    if (!distance) return watches.stopWatching;
    const follow = () => {
      onFollow();
      watches.add(desk.trail(isLong ? 'up' : 'down', distance, reach));
    };
    if (startRate && !isFollowing) {
      const startPrice = priceFor(position, multiply(investment, startRate));
      watches.add(desk.atPrice(isLong ? 'above' : 'below', startPrice, follow));
    } else follow();
    return watches.stopWatching;
  }

  const price = stopPriceOf(position, { mode, details });
  const isAbove = isLong === (stopType === 'profit');
  if (price) watches.add(desk.atPrice(isAbove ? 'above' : 'below', price, reach));
  return watches.stopWatching;
};
