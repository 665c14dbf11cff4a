import { RejectedRequestError } from '../../../account/RejectedRequestError';
import { isJsonObject, type Item, jsonObjectsIn } from '../../../market/wire';
import type { TradingDesk } from '../../bots/bot';
import { futuresFee } from '../../futures/position';
import { absolute, divide, type Money, multiply, parseMoney } from '../../money';
import type { PositionBook } from '../positionBook';

/** Parses take-profit and stop-loss, which requests contain as an object or as JSON text. */
export const readGuards = (value: unknown): Item => {
  if (isJsonObject(value)) return value;
  if (typeof value !== 'string' || !value) return {};
  try {
    const guards: unknown = JSON.parse(value);
    return isJsonObject(guards) ? guards : {};
  } catch {
    throw new RejectedRequestError(-3003, 'unreadable stops');
  }
};

export interface WatchedPosition {
  desk: TradingDesk;
  book: PositionBook;
  /** Balance of the position without unrealized profit. */
  balance: () => Money;
  put: () => Money;
  invest: Money;
  close: (what: 'profit' | 'loss', part?: Money) => void;
}

/** Watches the stops of a position, by price or by profit relative to the investment. Returns the function to stop this. */
export const watchPositionStops = (
  { desk, book, balance, put, invest, close }: WatchedPosition,
  guards: Item,
) => {
  const stops: (() => void)[] = [];
  const isLong = book.size() > 0n;
  /** Price at which closing the position has this profit after the fee. */
  const priceFor = (gain: Money) => {
    const size = book.size();
    const fee = multiply(absolute(size), futuresFee.taker);
    return divide(gain + put() + multiply(size, book.entry()) - balance(), size - fee);
  };
  const watchStop = (what: 'profit' | 'loss', side: Item) => {
    const { mode, details, trailing, amount } = side;
    const [detail] = jsonObjectsIn(details);
    const value = parseMoney(detail?.value);
    const act = () => close(what, parseMoney(amount) || undefined);
    const way = isLong === (what === 'profit') ? 'above' : 'below';
    const signed = (gain: Money) => (what === 'profit' ? absolute(gain) : -absolute(gain));
    if (mode === 'simple_trailing' && isJsonObject(trailing)) {
      const [distance, activation] = [
        parseMoney(trailing.draw_down) ?? 0n,
        parseMoney(trailing.trigger_rate),
      ];
      const follow = () => stops.push(desk.trail(isLong ? 'up' : 'down', distance, act));
      if (distance && activation)
        stops.push(desk.atPrice(isLong ? 'above' : 'below', priceFor(multiply(invest, activation)), follow));
      else if (distance) follow();
    } else if (value) {
      const gain = signed(mode === 'simple_amount' ? value : multiply(invest, value));
      stops.push(desk.atPrice(way, mode === 'simple_price' ? value : priceFor(gain), act));
    }
  };
  for (const what of ['profit', 'loss'] as const) {
    const side = guards[what];
    if (isJsonObject(side)) watchStop(what, side);
  }
  return () => {
    for (const stop of stops) stop();
  };
};
