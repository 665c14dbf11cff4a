import { useEffect, useEffectEvent, useMemo, useState } from 'react';
import { asyncScheduler, filter, map, type Observable, throttleTime } from 'rxjs';
import { accountWebSocket, DataType } from '@/account/stream/accountWebSocket';
import { createLiveRecords, type RecordUpdate } from '@/account/stream/liveRecords';
import { usePartOfUserValue, useUserValue } from '@/base/store/userValue';
import { usePagedList } from '@/component/list/usePagedList';
import { isSet } from '@/futures/exits/exit';
import { type Data, dataOf, idOf, recordsOf } from '@/network/answer/fields';
import { type Merged, mergeOrder } from '@/order/mergeOrder';
import { isNotFullFilledOrder } from './figures';
import { OneClickAPI } from './OneClickAPI';
import { oneClickType, type OneClickPosition, transferWSSOrderAPIToUI } from './OneClickPosition';

/** Live positions, or orders whose opening still waits. */
export type OrderListKind = 'running' | 'waiting_trigger';

/** What the account's stream tells of one-click positions. */
export const oneClickMessages: Observable<Data> = accountWebSocket
  .getDataObservable(DataType.botOrder)
  .pipe(filter(({ hm_order_type }) => hm_order_type === oneClickType));

const firstLegOf = ({ hm_order_data }: Data): Data => recordsOf(dataOf(hm_order_data).portfolio)[0] ?? {};

export const defaultGenerateKey = ({ hm_order_id, status }: Data) =>
  `${String(hm_order_id)}|${String(status)}`;
/** Another one as soon as the order has a position. */
export const positionKey = (data: Data) =>
  `${defaultGenerateKey(data)}|${String(firstLegOf(data).position_id)}`;

interface Wanted {
  status?: readonly string[];
  base?: string;
  quote?: string;
}

/**
 * Tells when orders have come into another state, each once. Of several within half a second only the last is told:
 * whoever listens asks anew.
 */
export const useListenOrderStatusChange = (
  { status, base, quote }: Wanted,
  listener: (order: OneClickPosition) => void,
  generateKey: (data: Data) => string = defaultGenerateKey,
) => {
  const [told] = useState(() => new Set<string>());
  const tell = useEffectEvent(listener);
  const keyOf = useEffectEvent(generateKey);
  const wanted = status?.join();
  useEffect(() => {
    const isNews = (data: Data) => {
      const key = keyOf(data);
      const isWanted =
        !told.has(key) &&
        (wanted === undefined || wanted.split(',').includes(String(data.status))) &&
        (base === undefined || firstLegOf(data).base === base) &&
        (quote === undefined || data.quote === quote);
      if (isWanted) told.add(key);
      return isWanted;
    };
    const listening = oneClickMessages
      .pipe(
        filter(isNews),
        map((message) => transferWSSOrderAPIToUI(message)),
        throttleTime(500, asyncScheduler, { leading: false, trailing: true }),
      )
      .subscribe((order) => tell(order));
    return () => listening.unsubscribe();
  }, [told, wanted, base, quote]);
};

const belongsTo = (order: OneClickPosition, subStatus?: OrderListKind): boolean =>
  subStatus === undefined || (subStatus === 'waiting_trigger') === isNotFullFilledOrder(order);

/** A new order stands first; where an older one belongs, only the server knows. */
const addNewest = (oldList: readonly OneClickPosition[], order: OneClickPosition) =>
  order.create_time > (oldList[0]?.create_time ?? 0) ? [order, ...oldList] : oldList;

export const mergeOrderDataToList = ({
  subStatus,
  ...merged
}: Merged<OneClickPosition> & { subStatus?: OrderListKind }): readonly OneClickPosition[] => {
  const { oldList, order } = merged;
  if (order.status === 'open' && !belongsTo(order, subStatus))
    return subStatus === 'running'
      ? oldList
      : oldList.filter(({ hm_order_id }) => hm_order_id !== order.hm_order_id);
  return mergeOrder(merged, addNewest);
};

type Orders = readonly OneClickPosition[];

const takeNews = (known: Orders = [], news: RecordUpdate<OneClickPosition>): Orders => {
  if ('all' in news)
    return news.all
      .filter(({ status }) => status === 'open')
      .toSorted((a, b) => b.create_time - a.create_time);
  const { one: order } = news;
  const list = mergeOrderDataToList({ oldList: known, order });
  const isMissing =
    order.status === 'open' && !list.some(({ hm_order_id }) => hm_order_id === order.hm_order_id);
  if (isMissing) queueMicrotask(refreshActiveOrders);
  return list;
};

const activeOrders = createLiveRecords({
  ask: OneClickAPI.getActiveOrders,
  pushes: oneClickMessages,
  find: (known: Orders, push) => known.find(({ hm_order_id }) => hm_order_id === idOf(push.hm_order_id)),
  read: (push, last) => {
    const order = transferWSSOrderAPIToUI(push, last);
    // Whether an exit has gone, or was only left out, the list settles.
    if (last?.exits?.some(isSet) && !order.exits?.some(isSet)) queueMicrotask(refreshActiveOrders);
    // A long position must not be taken for a short one.
    return last || (order.base && !order.isSideUnknown) ? order : undefined;
  },
  take: takeNews,
});
export const refreshActiveOrders = activeOrders.refresh;

/** The user's one-click orders that run, the newest first, up to date by themselves; nothing until they are known. */
export const useActiveOrderList = (subStatus?: OrderListKind, active = true): Orders | undefined => {
  const orders = useUserValue(activeOrders, active);
  return useMemo(() => orders?.filter((order) => belongsTo(order, subStatus)), [orders, subStatus]);
};

/** One of them; nothing once it has ended. A change of another one is not told. */
export const useActiveOrder = (id: string, active = true): OneClickPosition | undefined =>
  usePartOfUserValue(activeOrders, (orders) => orders?.find(({ hm_order_id }) => hm_order_id === id), active);

/** What has become of an order's take-profits and stop-losses. */
export const useTpslRecords = (hm_order_id: string, active = true) => {
  const list = usePagedList({
    key: ['oneClickTPSLRecords', hm_order_id],
    ask: (pageToken) => OneClickAPI.tpslRecords(hm_order_id, pageToken),
    enabled: active,
  });
  return useMemo(() => ({ ...list, data: list.listData, err: list.error }), [list]);
};
