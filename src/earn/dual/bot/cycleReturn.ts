import { filter, forkJoin, map, type Observable, of, switchMap, take, timeout } from 'rxjs';
import { getAppropriateQuote } from '@/earn/dual/products/productRules';
import { SFIndexMgr } from '@/market/quotation/SFIndexMgr';
import { toDecimalText } from '@/network/answer/fields';
import { year } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { BCBotApi } from './autoRequests';
import type { DualAutoBotOrder } from './autoTerms';
import { getBCOrderProfit } from './cycleBotProfit';
import { getBCEndTime } from './roundEnd';

// Cycle bots buy a coin at a low price and sell it at a high one, in turns. The server can split such a bot into several orders,
// each with its own investment and duration.

/** Yearly return of all orders of a cycle bot together: 0.05 is 5%, `NaN` is unknown. `index` is the current index price. */
export const yearlyOfOrders = (orders: readonly DualAutoBotOrder[], index: string): number => {
  const sum = (figure: (order: DualAutoBotOrder) => SafeDecimal) =>
    orders.reduce((total, order) => total.plus(figure(order)), new SafeDecimal(0));
  const totalProfit = sum((order) => new SafeDecimal(toDecimalText(getBCOrderProfit(order, index).value)));
  // An investment of 100 for a year counts as much as one of 200 for half a year.
  const investedTime = sum((order) =>
    new SafeDecimal(getBCEndTime(order) ?? Number.NaN)
      .minus(order.create_time)
      .times(order.auto_static?.investment ?? Number.NaN),
  );
  return investedTime.isZero() ? Number.NaN : totalProfit.times(year).div(investedTime).toNumber();
};

/** The current index price, or the one of the last investment if none arrives within 3 seconds. */
const indexFor = ({ base, quote = '', current_invest }: DualAutoBotOrder): Observable<string> =>
  SFIndexMgr.instance.observerCoins([`${base}_${getAppropriateQuote(quote)}`]).pipe(
    map(([price]) => Number(price?.index)),
    filter((index) => index > 0),
    map(String),
    take(1),
    timeout({ first: 3000, with: () => of(current_invest?.index ?? '') }),
  );

/** Loads the yearly return of a cycle bot. */
export const cycleReturn = (id: string): Observable<number> =>
  // The latest order names the pair, and contains the last known index price.
  forkJoin([BCBotApi.originOrderFromBot(id), BCBotApi.originOrdersFromBot(id)]).pipe(
    switchMap(([latest, { list }]) => indexFor(latest).pipe(map((index) => yearlyOfOrders(list, index)))),
  );
