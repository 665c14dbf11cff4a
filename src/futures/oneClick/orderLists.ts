import { useMemo } from 'react';
import { createLiveRecords, type RecordUpdate } from '@/account/stream/liveRecords';
import { usePartOfUserValue, useUserValue } from '@/base/store/userValue';
import { usePagedList } from '@/component/list/usePagedList';
import { isExitSet } from '@/futures/exits/exit';
import { toOptionalId } from '@/network/answer/fields';
import { type Merged, mergeOrder } from '@/order/mergeOrder';
import { isNotFullFilledOrder } from './figures';
import { OneClickAPI } from './OneClickAPI';
import { type OneClickOrder, transferWSSOrderAPIToUI } from './OneClickOrder';
import { oneClickMessages } from './orderStatusChanges';

// Lists of one-click positions. The server manages each as one order, from its opening to its end.

/** `running`: open positions. `waiting_trigger`: orders that are not completely filled. */
export type OrderListKind = 'running' | 'waiting_trigger';

const kindOf = (order: OneClickOrder): OrderListKind =>
  isNotFullFilledOrder(order) ? 'waiting_trigger' : 'running';

const belongsTo = (order: OneClickOrder, subStatus?: OrderListKind): boolean =>
  subStatus === undefined || subStatus === kindOf(order);

/** Adds new orders at the top. Only the server knows where an older one belongs in the list. */
const addNewest = (oldList: readonly OneClickOrder[], order: OneClickOrder) =>
  order.create_time > (oldList[0]?.create_time ?? 0) ? [order, ...oldList] : oldList;

/** Updates a list after a change of one order. `subStatus`: the kind of orders in the list; undefined if it contains both. */
export const mergeOrderDataToList = ({
  subStatus,
  ...params
}: Merged<OneClickOrder> & { subStatus?: OrderListKind }): readonly OneClickOrder[] => {
  const { oldList, order } = params;
  // A pending order isn't in the list of positions yet. A filled one leaves the list of pending orders.
  if (order.status === 'open' && !belongsTo(order, subStatus))
    return subStatus === 'running'
      ? oldList
      : oldList.filter(({ hm_order_id }) => hm_order_id !== order.hm_order_id);
  return mergeOrder(params, addNewest);
};

type Orders = readonly OneClickOrder[];

const applyUpdate = (known: Orders = [], update: RecordUpdate<OneClickOrder>): Orders => {
  if ('all' in update)
    return update.all
      .filter(({ status }) => status === 'open')
      .toSorted((a, b) => b.create_time - a.create_time);
  const { one: order } = update;
  const list = mergeOrderDataToList({ oldList: known, order });
  // `addNewest` leaves out older orders, as only the server knows their place in the list: request it again.
  const isMissing =
    order.status === 'open' && !list.some(({ hm_order_id }) => hm_order_id === order.hm_order_id);
  if (isMissing) queueMicrotask(refreshActiveOrders);
  return list;
};

const activeOrders = createLiveRecords({
  requestAll: OneClickAPI.getActiveOrders,
  pushes: oneClickMessages,
  find: (known: Orders, push) =>
    known.find(({ hm_order_id }) => hm_order_id === toOptionalId(push.hm_order_id)),
  read: (push, last) => {
    const order = transferWSSOrderAPIToUI(push, last);
    // A push without exits doesn't prove that they were removed: the list has the current ones.
    if (last?.exits?.some(isExitSet) && !order.exits?.some(isExitSet)) queueMicrotask(refreshActiveOrders);
    // A push can contain only the changed fields, which is enough for a known order.
    if (last) return order;
    // A new order must be complete: without its side, a long position would appear as a short one. `undefined` reloads all orders.
    const isComplete = order.base && !order.isSideUnknown;
    return isComplete ? order : undefined;
  },
  apply: applyUpdate,
});
export const { refresh: refreshActiveOrders, update: updateActiveOrder } = activeOrders;

/** The user's active one-click orders, newest first, updated live. Without `subStatus`, both kinds. Undefined while loading. */
export const useActiveOrderList = (subStatus?: OrderListKind, active = true): Orders | undefined => {
  const orders = useUserValue(activeOrders, active);
  return useMemo(() => orders?.filter((order) => belongsTo(order, subStatus)), [orders, subStatus]);
};

/** One active order, undefined once it has ended. Changes of other orders don't cause a render. */
export const useActiveOrder = (id: string, active = true): OneClickOrder | undefined =>
  usePartOfUserValue(activeOrders, (orders) => orders?.find(({ hm_order_id }) => hm_order_id === id), active);

/** History of an order's take-profits and stop-losses. `data` and `err` repeat `listData` and `error`. */
export const useTpslRecords = (hm_order_id: string, active = true) => {
  const list = usePagedList({
    key: ['oneClickTPSLRecords', hm_order_id],
    queryFn: (pageToken) => OneClickAPI.tpslRecords(hm_order_id, pageToken),
    enabled: active,
  });
  return useMemo(() => ({ ...list, data: list.listData, err: list.error }), [list]);
};
