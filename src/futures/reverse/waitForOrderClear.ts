import { filter, map, type Observable, race, take, timer } from 'rxjs';
import { isPropTradingOrder } from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { type Data, toOptionalText, toRecordOrEmpty, toTimestamp } from '@/network/answer/fields';

/** Milliseconds to wait for the push about a closed position. */
export const getWaitingTime = ({ investment_from }: Pick<OneClickOrder, 'investment_from'>): number =>
  isPropTradingOrder(investment_from) ? 4000 : 3000;

export interface Cleared {
  /** `ws`: the push has arrived. */
  status: 'ws' | 'timeout';
  /** Final balance of the order. "0" after a timeout, when it is unknown. */
  amount: string;
}

/** Waits for the push that an order has ended. `messages` must only contain pushes of this order. */
export const waitForOrderClear = (
  messages: Observable<Data>,
  order: Pick<OneClickOrder, 'investment_from'>,
): Observable<Cleared> =>
  race(
    messages.pipe(
      map(({ hm_order_data }) => toRecordOrEmpty(hm_order_data)),
      filter(({ strategy_quit_time }) => toTimestamp(strategy_quit_time) > 0),
      map(({ quote_amount }) => toOptionalText(quote_amount)),
      // Without an amount, the order is fetched after the timeout.
      filter((amount) => amount !== undefined),
      map((amount): Cleared => ({ status: 'ws', amount })),
    ),
    timer(getWaitingTime(order)).pipe(map((): Cleared => ({ status: 'timeout', amount: '0' }))),
  ).pipe(take(1));
