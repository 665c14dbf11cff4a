import { filter, map, type Observable, race, take, timer } from 'rxjs';
import { isPropTradingOrder } from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { type Data, toOptionalText, toRecordOrEmpty, toTimestamp } from '@/network/answer/fields';

// To reverse a one-click position, such as from long to short, the app closes it and invests the payout again. The server manages
// the position as an order, and sends its final balance in a push as soon as everything is closed.

/** Milliseconds to wait for this push. Positions with funds of the exchange (prop trading) get a second more. */
export const getWaitingTime = ({ investment_from }: Pick<OneClickOrder, 'investment_from'>): number =>
  isPropTradingOrder(investment_from) ? 4000 : 3000;

export interface Cleared {
  /** `ws`: the push has arrived. `timeout`: it hasn't, and the caller has to request the order. */
  status: 'ws' | 'timeout';
  /** Final balance of the order. "0" after a timeout, when it is unknown. */
  amount: string;
}

/** Waits until a closed position has its final balance. `messages` must only contain pushes of this order. */
export const waitForOrderClear = (
  messages: Observable<Data>,
  order: Pick<OneClickOrder, 'investment_from'>,
): Observable<Cleared> =>
  race(
    messages.pipe(
      map(({ hm_order_data }) => toRecordOrEmpty(hm_order_data)),
      filter(({ strategy_quit_time }) => toTimestamp(strategy_quit_time) > 0),
      map(({ quote_amount }) => toOptionalText(quote_amount)),
      // A push without the balance is ignored, which leads to the timeout.
      filter((amount) => amount !== undefined),
      map((amount): Cleared => ({ status: 'ws', amount })),
    ),
    timer(getWaitingTime(order)).pipe(map((): Cleared => ({ status: 'timeout', amount: '0' }))),
  ).pipe(take(1));
