import { useEffect, useEffectEvent, useState } from 'react';
import { asyncScheduler, filter, map, type Observable, throttleTime } from 'rxjs';
import { accountWebSocket, DataType } from '@/account/stream/accountWebSocket';
import { type Data, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { oneClickType, type OneClickOrder, transferWSSOrderAPIToUI } from './OneClickOrder';

/** Pushes about one-click positions. */
export const oneClickMessages: Observable<Data> = accountWebSocket
  .getDataObservable(DataType.botOrder)
  .pipe(filter(({ hm_order_type }) => hm_order_type === oneClickType));

/** First entry of the portfolio, which contains the base coin and the position. The quote coin is in the order itself. */
const firstLegOf = ({ hm_order_data }: Data): Data =>
  toRecordList(toRecordOrEmpty(hm_order_data).portfolio)[0] ?? {};

/** Identifies a state of an order. Only changes with the status. */
export const defaultGenerateKey = ({ hm_order_id, status }: Data) =>
  `${String(hm_order_id)}|${String(status)}`;
/** Like `defaultGenerateKey`, but also changes as soon as the order has a position. */
export const positionKey = (data: Data) =>
  `${defaultGenerateKey(data)}|${String(firstLegOf(data).position_id)}`;

interface OrderFilter {
  status?: readonly string[];
  base?: string;
  quote?: string;
}

/**
 * Calls the listener once for each new state of an order. Within half a second only the last change is reported, so listeners
 * should fetch the data again.
 */
export const useListenOrderStatusChange = (
  { status, base, quote }: OrderFilter,
  listener: (order: OneClickOrder) => void,
  generateKey: (data: Data) => string = defaultGenerateKey,
) => {
  const [reportedKeys] = useState(() => new Set<string>());
  const notifyListener = useEffectEvent(listener);
  const keyOf = useEffectEvent(generateKey);
  const statuses = status?.join();
  useEffect(() => {
    const isNewState = (data: Data) => {
      const key = keyOf(data);
      const isNew =
        !reportedKeys.has(key) &&
        (statuses === undefined || statuses.split(',').includes(String(data.status))) &&
        (base === undefined || firstLegOf(data).base === base) &&
        (quote === undefined || data.quote === quote);
      if (isNew) reportedKeys.add(key);
      return isNew;
    };
    const subscription = oneClickMessages
      .pipe(
        filter(isNewState),
        map((message) => transferWSSOrderAPIToUI(message)),
        throttleTime(500, asyncScheduler, { leading: false, trailing: true }),
      )
      .subscribe((order) => notifyListener(order));
    return () => subscription.unsubscribe();
  }, [reportedKeys, statuses, base, quote]);
};
