import { useEffect } from 'react';
import { filter, map, merge } from 'rxjs';
import { missedUpdates$ } from '@/account/stream/accountStream';
import { accountWebSocket, DataType } from '@/account/stream/accountWebSocket';
import { createLiveRecords, type RecordUpdate } from '@/account/stream/liveRecords';
import { useUserValue } from '@/base/store/userValue';
import { usePagedList } from '@/component/list/usePagedList';
import {
  type Data,
  toEnumValue,
  toNumberOrNaN,
  toOptionalId,
  toOptionalText,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { mergeUpdate } from '@/network/answer/mergeUpdate';
import { queries } from '@/network/query/queries';
import { type Merged, mergeOrder } from '@/order/mergeOrder';
import { isPurchase } from '@/spot/orders/isPurchase';
import { SpotLiteApi } from './SpotLiteApi';

// Lists of the user's one-click orders on the spot market, which the servers call "spot lite": the user only enters an amount, and
// the server buys or sells at the market price, as long as it is within a slippage limit.

/** An order as the server sends it, with the known values of `status`. */
export interface SpotLiteOrder extends Data {
  hm_order_id: string;
  /** "open", "closed" (filled completely), or "canceled" in either spelling. */
  status: string;
  create_time: number;
}

const states = ['open', 'closed', 'canceled', 'cancelled'];
/** Orders with an unknown status count as open. Otherwise they and their funds would disappear from the lists. */
const stateOf = (status: unknown) => {
  const knownState = toEnumValue(states, status);
  return knownState === 'unknown' ? 'open' : knownState;
};

export const toOrder = (record: Data): SpotLiteOrder => ({
  ...record,
  hm_order_id: toOptionalId(record.hm_order_id) ?? '',
  status: stateOf(record.status),
  create_time: toTimestamp(record.create_time),
});

/**
 * Inserts an order into a list that starts with the newest. An order that is older than all others is left out: in a list that
 * loads page by page, it belongs to a later page.
 */
const addByTime = (oldList: readonly SpotLiteOrder[], order: SpotLiteOrder): readonly SpotLiteOrder[] => {
  if (order.create_time < (oldList.at(-1)?.create_time ?? 0)) return oldList;
  const index = oldList.findIndex(({ create_time }) => create_time < order.create_time);
  return oldList.toSpliced(index < 0 ? oldList.length : index, 0, order);
};

/** Adds or updates an order in a list of open ones, or removes it if it has ended. */
export const mergeSpotLiteOrderToList = (merged: Merged<SpotLiteOrder>): readonly SpotLiteOrder[] =>
  mergeOrder(merged, addByTime);

type Orders = readonly SpotLiteOrder[];

/** Applies all open orders, or a single new or changed one. */
const applyUpdate = (known: Orders = [], update: RecordUpdate<SpotLiteOrder>): Orders => {
  const add = (oldList: Orders, order: SpotLiteOrder) => mergeSpotLiteOrderToList({ oldList, order });
  if ('one' in update) return add(known, update.one);
  // Adds the oldest first: `addByTime` leaves out orders that are older than the list.
  const oldestFirst = update.all.toSorted((a, b) => a.create_time - b.create_time);
  return oldestFirst.reduce(add, []);
};

const pushes = accountWebSocket
  .getDataObservable(DataType.botOrder)
  .pipe(filter(({ hm_order_type }) => hm_order_type === 'spot_lite'));

const activeOrders = createLiveRecords({
  requestAll: () => SpotLiteApi.getOrders().pipe(map(({ rows }) => rows.map(toOrder))),
  pushes,
  find: (known: Orders, push) =>
    known.find(({ hm_order_id }) => hm_order_id === toOptionalId(push.hm_order_id)),
  read: (push, last) => {
    // An empty `tp_sl_params` means that the take-profit and stop-loss were removed. Other empty fields are unchanged.
    const order = mergeUpdate(last, push, ['tp_sl_params']);
    const hasSide = isPurchase(toRecordOrEmpty(order.hm_order_data).side) !== undefined;
    // A new order without its side, buy or sell, is incomplete. `undefined` causes a request for all orders.
    return last || hasSide ? toOrder(order) : undefined;
  },
  apply: applyUpdate,
});

const historyKey = ['spotLiteHistory'];
const refreshHistory = () => void queries.refresh(historyKey);

export const refreshSpotLiteOrders = () => {
  activeOrders.refresh();
  refreshHistory();
};

interface Pair {
  base?: string;
  quote?: string;
}

/** Open one-click orders, updated live. `undefined` while loading. */
export const useSpotLiteActiveOrders = ({ base, quote }: Pair = {}, active = true) =>
  useUserValue(activeOrders, active)?.filter(
    (order) => (!base || order.base === base) && (!quote || order.quote === quote),
  );

/** Paged history, which is refreshed when an order ends. */
export const useSpotLiteHistoryOrders = ({ base, quote }: Pair = {}, active = true) => {
  useEffect(() => {
    if (!active) return undefined;
    const ended = pushes.pipe(filter(({ status }) => stateOf(status) !== 'open'));
    const subscription = merge(ended, missedUpdates$).subscribe(refreshHistory);
    return () => subscription.unsubscribe();
  }, [active]);
  return usePagedList({
    key: [...historyKey, base, quote],
    queryFn: (page_token) =>
      SpotLiteApi.getHistoryOrders({ base, quote, page_token }).pipe(
        map(({ rows, next }) => ({ rows: rows.map(toOrder), next })),
      ),
    enabled: active,
  });
};

/** Whether an order was filled completely. */
export const isFilledSpotLite = ({ status }: Pick<SpotLiteOrder, 'status'>): boolean => status === 'closed';

/** Size and progress of an order. */
export const readSpotLiteOrder = ({ base, quote, hm_order_data }: SpotLiteOrder) => {
  const data = toRecordOrEmpty(hm_order_data);
  const isBuy = isPurchase(data.side);
  // Purchases have a budget in the quote coin, sales a quantity in the base coin.
  const pickBySide = (bought: unknown, sold: unknown) =>
    isBuy === undefined ? Number.NaN : toNumberOrNaN(isBuy ? bought : sold);
  const wanted = pickBySide(data.spending, data.amount);
  const executed = pickBySide(data.cost, data.filled);
  return {
    symbol: `${String(base)}/${String(quote)}`,
    isBuy,
    /** Budget of a purchase in the quote coin, or quantity of a sale in the base coin. */
    wanted,
    /** Executed quantity in the base coin, also of purchases. */
    filled: toNumberOrNaN(data.filled),
    /** 0 to 1 */
    progress: wanted === 0 ? 0 : Math.min(1, executed / wanted),
    average: toNumberOrNaN(data.average),
    /** Maximum slippage as a fraction: "0.01" is 1%, "0" is no limit. */
    slippage: toOptionalText(data.slippage),
  };
};
