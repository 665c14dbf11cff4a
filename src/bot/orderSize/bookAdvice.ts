import { map, type Observable, timeout } from 'rxjs';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { requestOrderBook } from '@/market/depth/requestOrderBook';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Level {
  price: Numeric;
  quantity: Numeric;
}

export interface Advice {
  /** What can be traded without moving the price further than that. */
  maxAmount: number;
  offsetRate: number;
}

/** Walks one side of an order book, the best price first, as far as a part of the price. */
const advise =
  (sign: 1 | -1) =>
  (levels: readonly Level[], price: Numeric, offsetRate: Numeric): Advice => {
    const start = new SafeDecimal(price);
    const awayBy = (level: Level) => new SafeDecimal(level.price).minus(start).times(sign);
    const most = start.times(offsetRate);
    let sum = new SafeDecimal(0);
    for (const level of levels) {
      if (awayBy(level).greaterThan(most)) break;
      sum = sum.plus(level.quantity);
    }
    // What lies behind the last known level is unknown.
    const deepest = levels.at(-1);
    const isCutOff = deepest && start.greaterThan(0) && awayBy(deepest).lessThan(most);
    const offset = isCutOff ? awayBy(deepest).div(start).toDecimalPlaces(4) : new SafeDecimal(offsetRate);
    return { maxAmount: sum.toNumber(), offsetRate: offset.toNumber() };
  };

export const queryBuyMaxAmountToAdvice = advise(1);
export const querySellMaxAmountToAdvice = advise(-1);

/** The same by the pair's order book as it is now. It fails where that doesn't come soon. */
export const queryWarningMaxAmount = (
  { base, quote }: Pick<ExchangeSymbol, 'base' | 'quote'>,
  price: Numeric,
  offsetRate: Numeric,
  side: 'buy' | 'sell',
): Observable<Advice> =>
  requestOrderBook({ base, quote, limit: 150 }).pipe(
    timeout(1500),
    map(({ asks, bids }) =>
      side === 'buy'
        ? queryBuyMaxAmountToAdvice(asks, price, offsetRate)
        : querySellMaxAmountToAdvice(bids, price, offsetRate),
    ),
  );
