import { $st } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/catalogue/getFuturesCoinPrecision';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { cutPrice } from '../pair/gridPrices';
import type { TriggerPriceType } from '../terms/triggers';

/** Take-profit or stop-loss. */
export type ExitMode = 'tp' | 'sl';

/** Where a position is closed, as the user types and sees it. Without a value it closes nothing. */
export interface Exit {
  mode: ExitMode;
  /** What the value is: a price, a return on the margin in percent, money, or how many percent a price turns back. */
  by: 'price' | 'percent' | 'amount' | 'trailing';
  /** A stop-loss counts what is lost: 10 is a loss of 10 %. */
  value: string;
  /** The return from which a trailing one follows the price; at once without it. */
  from?: string;
  /** How much it closes; the whole position without it. */
  quantity?: string;
  /** The price that is watched; the latest one without it. */
  watched?: TriggerPriceType;
  /** It closes at this price or a better one; at the market without it. */
  limit?: string;
  /** How far from the price it may trade at the market, as a part of that; any price will do without it. */
  slippage?: string;
  /** The one that is set, and is to be changed. */
  id?: string;
  /** A trailing one that follows the price already: its start can't be changed any more. */
  hasBegun?: boolean;
}

/** What an exit closes, be it open or still to come. Prices and quantities are those that the user sees. */
export interface Guarded {
  symbol: ExchangeSymbol;
  /** Of the margin, of which returns are parts. */
  coin: string;
  margin: Numeric;
  isLong: boolean;
  held: Numeric;
  openedAt?: Numeric;
  /** What the price is now; for an order that waits, the one at which it opens. */
  prices: Partial<Record<TriggerPriceType, Numeric>>;
  /** The last price for a stop-loss: a little before the position is liquidated. */
  last?: Numeric;
  returnAt: (price: Numeric) => SafeDecimal;
  priceAt: (rate: Numeric) => SafeDecimal;
  advisedSlippage?: string;
}

export const isSet = ({ value }: Exit): boolean => Number(value) !== 0;
const signOf = ({ mode }: Exit) => (mode === 'tp' ? 1 : -1);

/** The money under what an exit closes. */
const marginOf = ({ quantity }: Exit, { margin, held }: Guarded): SafeDecimal =>
  new SafeDecimal(margin).times(quantity && Number(held) ? new SafeDecimal(quantity).div(held) : 1);

/** What it brings, as a part of the margin; nothing while that can't be told. */
const returnOf = (exit: Exit, guarded: Guarded): SafeDecimal | undefined => {
  const { by, value } = exit;
  const margin = marginOf(exit, guarded);
  if (!isSet(exit) || by === 'trailing' || !margin.greaterThan(0)) return undefined;
  if (by === 'price') return guarded.returnAt(value);
  return new SafeDecimal(value).times(signOf(exit)).div(by === 'percent' ? 100 : margin);
};

/** At which price it closes; empty while there is none. */
export const priceOf = (exit: Exit, guarded: Guarded): string => {
  if (exit.by === 'price') return exit.value;
  const rate = returnOf(exit, guarded);
  return rate ? cutPrice(guarded.priceAt(rate), guarded.symbol).toFixed() : '';
};

/** The same exit, given as a price: some services know no other. */
export const atPrice = (exit: Exit, guarded: Guarded): Exit => ({
  ...exit,
  by: 'price',
  value: priceOf(exit, guarded),
});

/** Of what can be typed. */
export const decimalsOf = ({ symbol, coin }: Guarded) => ({
  price: symbol.precision,
  percent: 2,
  amount: getFuturesCoinPrecision(coin),
  trailing: 2,
});

/** A price in the unit of an exit. */
const inUnit = (exit: Exit, guarded: Guarded, price: Numeric): SafeDecimal => {
  if (exit.by === 'price') return new SafeDecimal(price);
  const unit = exit.by === 'percent' ? new SafeDecimal(100) : marginOf(exit, guarded);
  return guarded.returnAt(price).times(unit).times(signOf(exit));
};

/** The same exit in another unit: a gain is never told too large, and a loss never too small. */
export const typedAs = (exit: Exit, by: Exit['by'], guarded: Guarded): string => {
  if (exit.by === by || by === 'trailing') return exit.value;
  const price = priceOf(exit, guarded);
  if (by === 'price' || !Number(price)) return price;
  const rounding = exit.mode === 'tp' ? SafeDecimal.ROUND_FLOOR : SafeDecimal.ROUND_CEIL;
  return inUnit({ ...exit, by }, guarded, price)
    .toDecimalPlaces(decimalsOf(guarded)[by], rounding)
    .toFixed();
};

/** What closing there brings, in the coin of the margin and as a part of that. */
export const gainOf = (exit: Exit, guarded: Guarded) => {
  const rate = returnOf(exit, guarded);
  return rate && { rate, amount: rate.times(marginOf(exit, guarded)) };
};

/** Whether a price lies on one side of another. */
const isPast = (price: Numeric, other: Numeric, above: boolean): boolean =>
  above ? new SafeDecimal(price).greaterThan(other) : new SafeDecimal(price).lessThan(other);

const closesAbove = (mode: ExitMode, isLong: boolean) => (mode === 'tp') === isLong;

/** Whether an exit closes at once where the price is. */
export const isReached = (mode: ExitMode, isLong: boolean, at: Numeric, price: Numeric): boolean =>
  !isPast(at, price, closesAbove(mode, isLong));

/** Closer to the current price than this part of it, an exit may fire within moments. */
const closeDistance = '0.001';

export const isNear = (exit: Exit, guarded: Guarded): boolean => {
  const now = guarded.prices[exit.watched ?? 'LASTPRICE'];
  const price = priceOf(exit, guarded);
  if (!Number(now) || !Number(price) || exit.by === 'trailing') return false;
  return new SafeDecimal(price)
    .div(now ?? 1)
    .minus(1)
    .abs()
    .lessThan(closeDistance);
};

/** Names the first value on one side of a price, in the unit of the exit: it can be typed as it is told. */
const firstPast = (exit: Exit, guarded: Guarded, price: Numeric, above: boolean): string => {
  const { symbol, coin } = guarded;
  const { ROUND_FLOOR, ROUND_CEIL } = SafeDecimal;
  const tick = new SafeDecimal(10).pow(-symbol.precision).times(above ? 1 : -1);
  const cut = new SafeDecimal(price).toDecimalPlaces(symbol.precision, above ? ROUND_FLOOR : ROUND_CEIL);
  const first = inUnit(exit, guarded, cut.plus(tick));
  const isLeast = first.greaterThan(exit.value);
  const value = first.toDecimalPlaces(decimalsOf(guarded)[exit.by], isLeast ? ROUND_CEIL : ROUND_FLOOR);
  const unit = { price: ` ${symbol.quoteDisplay}`, percent: '%', amount: ` ${coin}`, trailing: '%' };
  return $st(isLeast ? 'exits_least' : 'exits_most', { value: `${value.toFixed()}${unit[exit.by]}` });
};

export interface ExitProblem {
  /** `LIQUIDATED`: the stop-loss may come too late. */
  code: 'MISSING' | 'REACHED' | 'LIQUIDATED' | 'TOO_MUCH';
  message: string;
}

const missing = (message: string): ExitProblem => ({ code: 'MISSING', message });
const tooMuch = (message: string): ExitProblem => ({ code: 'TOO_MUCH', message });

/** What is wrong with an exit. An empty one is fine: it closes nothing. */
export const problemOf = (exit: Exit, guarded: Guarded): ExitProblem | undefined => {
  const { mode, by, value, quantity, limit, watched = 'LASTPRICE' } = exit;
  const { isLong, prices, last, held } = guarded;
  if (!isSet(exit)) return by === 'trailing' ? missing($st('exits_turn_missing')) : undefined;
  if (by === 'trailing' && Number(value) > 100) return tooMuch($st('exits_most', { value: '100%' }));
  if (limit !== undefined && !Number(limit)) return missing($st('tpsl_limit_price_missing'));

  const above = closesAbove(mode, isLong);
  const bounds = [
    { code: 'REACHED', price: prices[watched], above },
    { code: 'LIQUIDATED', price: mode === 'sl' ? last : undefined, above: !above },
  ] as const;
  const closing: Exit[] = by === 'trailing' ? [] : [exit];
  if (limit) closing.push({ ...exit, by: 'price', value: limit });
  for (const one of closing)
    for (const bound of bounds)
      if (Number(bound.price) > 0 && !isPast(priceOf(one, guarded), bound.price ?? 0, bound.above))
        return { code: bound.code, message: firstPast(one, guarded, bound.price ?? 0, bound.above) };

  if (quantity === undefined) return undefined;
  if (!Number(quantity)) return missing($st('tpsl_close_qty_missing'));
  const most = new SafeDecimal(held);
  return most.lessThan(quantity)
    ? tooMuch($st('tpsl_close_qty_too_high', { price: ` ${most.toFixed()}` }))
    : undefined;
};
