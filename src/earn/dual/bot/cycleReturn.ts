import { filter, forkJoin, map, type Observable, of, switchMap, take, timeout } from 'rxjs';
import { getAppropriateQuote } from '@/earn/dual/products/productRules';
import { SFIndexMgr } from '@/market/quotation/SFIndexMgr';
import { toDecimalText } from '@/network/answer/fields';
import { year } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { BCBotApi } from './autoRequests';
import { getBCEndTime } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';
import { getBCOrderProfit } from './cycleBotProfit';

/**
 * Yearly return of a cycle bot, which the server keeps as one or more orders. They are weighted by amount and duration. 0.05 is
 * 5%, `NaN` is unknown. `index` is the current index price.
 */
export const yearlyOfOrders = (orders: readonly DualAutoBotOrder[], index: string): number => {
  const sum = (figure: (order: DualAutoBotOrder) => SafeDecimal) =>
    orders.reduce((total, order) => total.plus(figure(order)), new SafeDecimal(0));
  const totalProfit = sum((order) => new SafeDecimal(toDecimalText(getBCOrderProfit(order, index).value)));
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

/** Yearly return of a cycle bot. */
export const cycleReturn = (id: string): Observable<number> =>
  // The latest order names the pair, and contains the last known index price.
  forkJoin([BCBotApi.originOrderFromBot(id), BCBotApi.originOrdersFromBot(id)]).pipe(
    switchMap(([latest, { list }]) => indexFor(latest).pipe(map((index) => yearlyOfOrders(list, index)))),
  );
