import { filter, forkJoin, map, type Observable, of, switchMap, take, timeout } from 'rxjs';
import { getAppropriateQuote } from '@/earn/dual/products/productRules';
import { SFIndexMgr } from '@/market/quotation/SFIndexMgr';
import { toDecimalText } from '@/network/answer/fields';
import { year } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { getBCOrderProfit } from './autoFigures';
import { BCBotApi } from './autoRequests';
import { getBCEndTime } from './autoState';
import type { DualAutoBotOrder } from './autoTerms';

/**
 * What orders bring in a year: each counts by its money, and by how long that earns. 0.05 for 5%; no number where it isn't known.
 */
export const yearlyOfOrders = (orders: readonly DualAutoBotOrder[], index: string): number => {
  const sum = (figure: (order: DualAutoBotOrder) => SafeDecimal) =>
    orders.reduce((all, order) => all.plus(figure(order)), new SafeDecimal(0));
  const gained = sum((order) => new SafeDecimal(toDecimalText(getBCOrderProfit(order, index).value)));
  const held = sum((order) =>
    new SafeDecimal(getBCEndTime(order) ?? Number.NaN)
      .minus(order.create_time)
      .times(order.auto_static?.investment ?? Number.NaN),
  );
  return held.isZero() ? Number.NaN : gained.times(year).div(held).toNumber();
};

/** The price now; where none comes, that at which the bot has last invested. */
const indexFor = ({ base, quote = '', current_invest }: DualAutoBotOrder): Observable<string> =>
  SFIndexMgr.instance.observerCoins([`${base}_${getAppropriateQuote(quote)}`]).pipe(
    map(([price]) => Number(price?.index)),
    filter((index) => index > 0),
    map(String),
    take(1),
    timeout({ first: 3000, with: () => of(current_invest?.index ?? '') }),
  );

/** The same of a bot that buys and sells in turns. */
export const cycleReturn = (id: string): Observable<number> =>
  forkJoin([BCBotApi.originOrderFromBot(id), BCBotApi.originOrdersFromBot(id)]).pipe(
    switchMap(([latest, { list }]) => indexFor(latest).pipe(map((index) => yearlyOfOrders(list, index)))),
  );
