import { $stn } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { cutPrice } from '@/futures/pair/gridPrices';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { TriggerPriceType } from '@/order/triggerTerms';
import { type ExitUnitName, exitUnits } from './exitUnits';

/** Take-profit or stop-loss. */
export type ExitMode = 'tp' | 'sl';

/** Where a position is closed, as the user types and sees it. Without a value it closes nothing. */
export interface Exit {
  mode: ExitMode;
  /** What the value is: a price, a return on the margin in percent, money, or how many percent a price turns back. */
  by: ExitUnitName;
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
  /** That is what the exchange recommends. */
  isAdvised?: boolean;
  /** The one that is set, and is to be changed. */
  id?: string;
  /** What it does there is told by words that nobody knows: it can only be taken back. */
  isUnclear?: boolean;
  /** A trailing one that follows the price already: its start can't be changed any more. */
  hasBegun?: boolean;
}

export type Exits = readonly [tp: Exit, sl: Exit];

export const noExits: Exits = [
  { mode: 'tp', by: 'price', value: '' },
  { mode: 'sl', by: 'price', value: '' },
];

/** What an exit closes, be it open or still to come. Prices and quantities are those that the user sees. */
export interface Holding {
  symbol: ExchangeSymbol;
  /** Of the margin, of which returns are parts. */
  coin: string;
  margin: Numeric;
  isLong: boolean;
  held: Numeric;
  /** Nothing is open yet. By then the pair may hold more, which an exit of the order must leave alone. */
  isOrdered?: boolean;
  openedAt?: Numeric;
  /** What the price is now. */
  latest?: Numeric;
  /** What an exit is held against: for an order that waits, the price at which it opens. */
  prices: Partial<Record<TriggerPriceType, Numeric>>;
  /** The price at which it is liquidated, and how far a stop-loss has to stay from there, as a part of that. */
  liquidation?: Numeric;
  clearance?: Numeric;
  returnAt: (price: Numeric) => SafeDecimal;
  priceAt: (rate: Numeric) => SafeDecimal;
  advisedSlippage?: string;
  /** The least that the position has to earn before a stop-loss can keep a profit; nothing where that is known from prices. */
  lockFrom?: SafeDecimal;
}

/** What is only half typed, such as "-", closes nothing either. */
export const isSet = ({ value }: Exit): boolean => Boolean(Number(value));
const signOf = ({ mode }: Exit) => (mode === 'tp' ? 1 : -1);

/** Whether a stop-loss secures a part of the profit instead of limiting a loss. */
export const isLocking = ({ mode, by, value }: Exit): boolean =>
  mode === 'sl' && exitUnits[by].isMoney && value.startsWith('-');

/** Whether the position earns enough for that now. */
export const canLock = ({ lockFrom, latest, margin, returnAt }: Holding): boolean =>
  lockFrom !== undefined &&
  Number(latest) > 0 &&
  returnAt(latest ?? 0)
    .times(margin)
    .greaterThanOrEqualTo(lockFrom);

/** The money under what an exit closes. */
const marginOf = ({ quantity }: Exit, { margin, held }: Holding): SafeDecimal =>
  new SafeDecimal(margin).times(quantity && Number(held) ? new SafeDecimal(quantity).div(held) : 1);

/** The value that stands for a return of 100 %. */
const fullReturnOf = (exit: Exit, holding: Holding): SafeDecimal =>
  exitUnits[exit.by].isMoney ? marginOf(exit, holding) : new SafeDecimal(100);

/** Return on the margin as a fraction: undefined if no value is set, NaN if it can't be calculated. */
const returnOf = (exit: Exit, holding: Holding): SafeDecimal | undefined => {
  const { by, value } = exit;
  if (!isSet(exit) || exitUnits[by].isTrailing) return undefined;
  if (exitUnits[by].isPrice) return holding.returnAt(value);
  const unit = fullReturnOf(exit, holding);
  return unit.lessThanOrEqualTo(0) ? undefined : new SafeDecimal(value).times(signOf(exit)).div(unit);
};

/** Closing price: empty if no value is set, "NaN" if it can't be calculated. */
export const priceOf = (exit: Exit, holding: Holding): string => {
  if (exitUnits[exit.by].isPrice) return exit.value;
  const rate = returnOf(exit, holding);
  return rate ? cutPrice(holding.priceAt(rate), holding.symbol).toFixed() : '';
};

/** The same exit, given as a price: some services know no other. */
export const atPrice = (exit: Exit, holding: Holding): Exit => ({
  ...exit,
  by: 'price',
  value: priceOf(exit, holding),
  ...(holding.isOrdered && { quantity: exit.quantity ?? new SafeDecimal(holding.held).toFixed() }),
});

/** Converts the amount of a partial exit to a price, for services that read it as the profit of the whole position. */
export const asCounted = (exit: Exit, holding: Holding): Exit =>
  exitUnits[exit.by].isMoney && exit.quantity !== undefined ? atPrice(exit, holding) : exit;

/** With how many decimals an exit can be typed in each unit. */
export const decimalsOf = ({ symbol, coin }: Holding) => ({
  price: symbol.precision,
  percent: 2,
  amount: getFuturesCoinPrecision(coin),
  trailing: 2,
});

/**
 * Limits an exit to the open position, which may have been reduced since. The closing price stays the same, so an amount shrinks
 * with its quantity.
 */
export const leftFor = (exit: Exit, holding: Holding): Exit => {
  const { by, value, quantity } = exit;
  const left = new SafeDecimal(holding.held);
  if (!quantity || holding.isOrdered || !left.greaterThan(0) || !left.lessThan(quantity)) return exit;
  const share = () =>
    left.times(value).div(quantity).toDecimalPlaces(decimalsOf(holding).amount, SafeDecimal.ROUND_HALF_UP);
  return {
    ...exit,
    quantity: left.toFixed(),
    ...(exitUnits[by].isMoney && isSet(exit) && { value: share().toFixed() }),
  };
};

/** Converts a price to the unit of an exit. */
const inUnit = (exit: Exit, holding: Holding, price: Numeric): SafeDecimal => {
  if (exitUnits[exit.by].isPrice) return new SafeDecimal(price);
  return holding.returnAt(price).times(fullReturnOf(exit, holding)).times(signOf(exit));
};

const turnedInto = (exit: Exit, by: ExitUnitName, holding: Holding): string => {
  const { isPrice, isMoney, isTrailing } = exitUnits[by];
  if (exit.by === by || isTrailing) return exit.value;
  const price = priceOf(exit, holding);
  if (isPrice || !Number(price)) return price;
  if (isMoney && marginOf(exit, holding).isZero()) return '';
  const rounding = exit.mode === 'tp' ? SafeDecimal.ROUND_FLOOR : SafeDecimal.ROUND_CEIL;
  return inUnit({ ...exit, by }, holding, price)
    .toDecimalPlaces(decimalsOf(holding)[by], rounding)
    .toFixed();
};

/**
 * Converts the value of an exit to another unit, rounded so that profits never look too high and losses never too low. Empty if
 * it can't be calculated.
 */
export const typedAs = (exit: Exit, by: ExitUnitName, holding: Holding): string => {
  const typed = turnedInto(exit, by, holding);
  return typed === 'NaN' ? '' : typed;
};

/** What closing there brings, in the coin of the margin and as a part of that. */
export const gainOf = (exit: Exit, holding: Holding) => {
  const [rate, margin] = [returnOf(exit, holding), marginOf(exit, holding)];
  if (!rate || margin.isZero()) return undefined;
  // Rounded, as a return is a quotient: a third of the margin, times the margin, would else end in 0.999…
  return { rate, amount: rate.times(margin).toDecimalPlaces(10, SafeDecimal.ROUND_HALF_UP) };
};

type Ending = Pick<Holding, 'liquidation' | 'isLong'> & Partial<Pick<Holding, 'prices'>>;

/**
 * Where a position is liquidated after it has lost; NaN where it can't be, or where nobody knows. Beside a larger one the other
 * way round it is liquidated where it gains: no stop-loss has to be quicker than that.
 */
const lostAt = ({ liquidation, isLong, prices }: Ending): SafeDecimal => {
  const [price, now] = [new SafeDecimal(orNaN(liquidation)), Number(prices?.LASTPRICE)];
  const isGain = now > 0 && (isLong ? price.greaterThan(now) : price.lessThan(now));
  return price.greaterThan(0) && !isGain ? price : new SafeDecimal(Number.NaN);
};

/** The last price for a stop-loss: a little before the position is liquidated, or there, until it is known how much. */
const lastStopOf = (holding: Holding): SafeDecimal =>
  lostAt(holding).times(new SafeDecimal(holding.clearance ?? 0).times(holding.isLong ? 1 : -1).plus(1));

/** Whether a price lies on one side of another. */
const isPast = (price: Numeric, other: Numeric, above: boolean): boolean =>
  above ? new SafeDecimal(price).greaterThan(other) : new SafeDecimal(price).lessThan(other);

const closesAbove = (mode: ExitMode, isLong: boolean) => (mode === 'tp') === isLong;

/** Whether an exit closes at once where the price is. */
export const isReached = (mode: ExitMode, isLong: boolean, at: Numeric, price: Numeric): boolean =>
  !isPast(at, price, closesAbove(mode, isLong));

/** Fraction of the current price. Closer exits may be triggered within moments. */
const closeDistance = '0.001';

export const isNear = (exit: Exit, holding: Holding): boolean => {
  const now = holding.prices[exit.watched ?? 'LASTPRICE'];
  const price = priceOf(exit, holding);
  if (!Number(now) || !Number(price) || exitUnits[exit.by].isTrailing) return false;
  return new SafeDecimal(price)
    .div(now ?? 1)
    .minus(1)
    .abs()
    .lessThan(closeDistance);
};

/** Names the first value on one side of a price, in the unit of the exit: it can be typed as it is told. */
const firstPast = (exit: Exit, holding: Holding, price: Numeric, above: boolean): string => {
  const { symbol, coin } = holding;
  const { ROUND_FLOOR, ROUND_CEIL } = SafeDecimal;
  const tick = new SafeDecimal(10).pow(-symbol.precision).times(above ? 1 : -1);
  const cut = new SafeDecimal(price).toDecimalPlaces(symbol.precision, above ? ROUND_FLOOR : ROUND_CEIL);
  const first = inUnit(exit, holding, cut.plus(tick));
  const isLeast = first.greaterThan(exit.value);
  const value = first.toDecimalPlaces(decimalsOf(holding)[exit.by], isLeast ? ROUND_CEIL : ROUND_FLOOR);
  const unit = { price: ` ${symbol.quoteDisplay}`, percent: '%', amount: ` ${coin}`, trailing: '%' };
  const isKept = isLocking(exit);
  if (isKept && value.greaterThanOrEqualTo(0)) return $st('exits_lock_none');
  return $st(isLeast === isKept ? 'exits_most' : 'exits_least', {
    value: `${$stn((isKept ? value.negated() : value).toFixed())}${unit[exit.by]}`,
  });
};

/** Whether the position may be liquidated before a stop-loss can close it: it lies closer than that part of the price. */
export const isLate = (exit: Exit, holding: Holding, tooNear: Numeric = 0): boolean => {
  const liquidation = lostAt(holding);
  if (exit.mode === 'tp' || !isSet(exit)) return false;
  return liquidation.minus(priceOf(exit, holding)).abs().lessThan(liquidation.times(tooNear));
};

/** Whether the position would be liquidated before its stop-loss is triggered. */
export const comesTooLate = (exit: Exit, holding: Ending, price: Numeric = exit.value): boolean => {
  const liquidation = lostAt(holding);
  return (
    exit.mode === 'sl' &&
    isSet(exit) &&
    !exitUnits[exit.by].isTrailing &&
    Number(price) > 0 &&
    !liquidation.isNaN() &&
    !isPast(price, liquidation, holding.isLong)
  );
};

export interface ExitProblem {
  /** `LIQUIDATED`: the stop-loss may come too late. */
  code: 'MISSING' | 'REACHED' | 'LIQUIDATED' | 'TOO_MUCH';
  message: string;
}

/** The highest return from which a trailing one can follow the price, in percent. */
const mostStart = 100_000;

const missing = (message: string): ExitProblem => ({ code: 'MISSING', message });
const tooMuch = (message: string): ExitProblem => ({ code: 'TOO_MUCH', message });

/** Validates the prices of an exit. An empty exit is valid: it closes nothing. */
export const priceProblemOf = (exit: Exit, holding: Holding): ExitProblem | undefined => {
  const { mode, by, value, from, limit, watched = 'LASTPRICE' } = exit;
  const { isLong, prices } = holding;
  const { isTrailing } = exitUnits[by];
  if (!isSet(exit)) {
    if (isTrailing) return missing($st('exits_turn_missing'));
    // A typed 0 is a mistake, not an empty field.
    return value === '' ? undefined : missing($st('tpsl_price_missing'));
  }
  if (isTrailing && Number(value) > 100) return tooMuch($st('exits_most', { value: '100%' }));
  if (isTrailing && Number(from) > mostStart)
    return tooMuch($st('exits_most', { value: `${$stn(mostStart)}%` }));
  if (limit !== undefined && !Number(limit)) return missing($st('tpsl_limit_price_missing'));

  const above = closesAbove(mode, isLong);
  const bounds = [
    { code: 'REACHED', price: prices[watched], above },
    { code: 'LIQUIDATED', price: mode === 'sl' ? lastStopOf(holding) : undefined, above: !above },
  ] as const;
  const closing: Exit[] = isTrailing ? [] : [exit];
  if (limit) closing.push({ ...exit, by: 'price', value: limit });
  for (const one of closing) {
    const at = priceOf(one, holding);
    // The price of a return depends on the leverage and the margin.
    if (at === 'NaN') return missing($st('error_code_FIGURE_UNKNOWN'));
    if (at && Number(prices.LASTPRICE) > 0 && !(Number(at) > 0)) return missing($st('exits_never'));
    for (const bound of bounds)
      if (at && Number(bound.price) > 0 && !isPast(at, bound.price ?? 0, bound.above))
        return { code: bound.code, message: firstPast(one, holding, bound.price ?? 0, bound.above) };
  }
  return undefined;
};

/** The same, and what is wrong with its quantity. */
export const problemOf = (exit: Exit, holding: Holding): ExitProblem | undefined => {
  const problem = priceProblemOf(exit, holding);
  const { quantity } = exit;
  if (problem || quantity === undefined || !isSet(exit)) return problem;
  if (!Number(quantity)) return missing($st('tpsl_close_qty_missing'));
  const most = new SafeDecimal(holding.held);
  return most.lessThan(quantity)
    ? tooMuch($st('tpsl_close_qty_too_high', { price: ` ${$stn(most.toFixed())}` }))
    : undefined;
};
