import { useEffect } from 'react';
import { filter, map, merge } from 'rxjs';
import { missedUpdates$ } from '@/account/stream/accountStream';
import { accountWebSocket, DataType } from '@/account/stream/accountWebSocket';
import { createLiveRecords, type News } from '@/account/stream/liveRecords';
import { useUserValue } from '@/base/store/userValue';
import { usePagedList } from '@/component/list/usePagedList';
import { type Data, dataOf, idOf, textOf, timeOf, toEnumValue, toNumberOrNaN } from '@/network/answer/fields';
import { mergeUpdate } from '@/network/answer/mergeUpdate';
import { queries } from '@/network/query/queries';
import { type Merged, mergeOrder } from '@/order/mergeOrder';
import { isPurchase } from '@/spot/orders/isPurchase';
import { SpotLiteApi } from './SpotLiteApi';

/** As the server tells it. */
export interface SpotLiteOrder extends Data {
  hm_order_id: string;
  /** "open" while it runs. */
  status: string;
  create_time: number;
}

const states = ['open', 'closed', 'canceled', 'cancelled'];
/** An order in a state that nobody knows counts as running: else it would vanish from the lists, and its money with it. */
const stateOf = (status: unknown) => {
  const known = toEnumValue(states, status);
  return known === 'unknown' ? 'open' : known;
};

export const toOrder = (record: Data): SpotLiteOrder => ({
  ...record,
  hm_order_id: idOf(record.hm_order_id) ?? '',
  status: stateOf(record.status),
  create_time: timeOf(record.create_time),
});

/** At its place by time; an order older than all that are loaded belongs to a later page. */
const addByTime = (oldList: readonly SpotLiteOrder[], order: SpotLiteOrder): readonly SpotLiteOrder[] => {
  if (order.create_time < (oldList.at(-1)?.create_time ?? 0)) return oldList;
  const place = oldList.findIndex(({ create_time }) => create_time < order.create_time);
  return oldList.toSpliced(place < 0 ? oldList.length : place, 0, order);
};

export const mergeSpotLiteOrderToList = (merged: Merged<SpotLiteOrder>): readonly SpotLiteOrder[] =>
  mergeOrder(merged, addByTime);

type Orders = readonly SpotLiteOrder[];

const takeNews = (known: Orders = [], news: News<SpotLiteOrder>): Orders =>
  ('all' in news ? news.all : [news.one]).reduce(
    (oldList: Orders, order) => mergeSpotLiteOrderToList({ oldList, order }),
    'all' in news ? [] : known,
  );

const pushes = accountWebSocket
  .getDataObservable(DataType.botOrder)
  .pipe(filter(({ hm_order_type }) => hm_order_type === 'spot_lite'));

const activeOrders = createLiveRecords({
  ask: () =>
    SpotLiteApi.getOrders().pipe(
      // The oldest first: each next one is put in front of it.
      map(({ rows }) => rows.map(toOrder).toSorted((a, b) => a.create_time - b.create_time)),
    ),
  pushes,
  find: (known: Orders, push) => known.find(({ hm_order_id }) => hm_order_id === idOf(push.hm_order_id)),
  read: (push, last) => {
    const order = mergeUpdate(last, push, ['tp_sl_params']);
    return last || isPurchase(dataOf(order.hm_order_data).side) !== undefined ? toOrder(order) : undefined;
  },
  take: takeNews,
});

const history = ['spotLiteHistory'];
const refreshHistory = () => void queries.refresh(history);

export const refreshSpotLiteOrders = () => {
  activeOrders.refresh();
  refreshHistory();
};

interface Pair {
  base?: string;
  quote?: string;
}

/** The one-click orders that run, up to date by themselves; nothing until they are known. */
export const useSpotLiteActiveOrders = ({ base, quote }: Pair = {}, active = true) =>
  useUserValue(activeOrders, active)?.filter(
    (order) => (!base || order.base === base) && (!quote || order.quote === quote),
  );

/** Those that have ended, page by page. An order that ends while they are shown turns up among them. */
export const useSpotLiteHistoryOrders = ({ base, quote }: Pair = {}, active = true) => {
  useEffect(() => {
    if (!active) return undefined;
    const ended = pushes.pipe(filter(({ status }) => stateOf(status) !== 'open'));
    const following = merge(ended, missedUpdates$).subscribe(refreshHistory);
    return () => following.unsubscribe();
  }, [active]);
  return usePagedList({
    key: [...history, base, quote],
    ask: (page_token) =>
      SpotLiteApi.getHistoryOrders({ base, quote, page_token }).pipe(
        map(({ rows, next }) => ({ rows: rows.map(toOrder), next })),
      ),
    enabled: active,
  });
};

/** Whether an order has ended with all that it was to do. */
export const isFilledSpotLite = ({ status }: Pick<SpotLiteOrder, 'status'>): boolean => status === 'closed';

/** What an order has to do, and how far it is. */
export const readSpotLiteOrder = ({ base, quote, hm_order_data }: SpotLiteOrder) => {
  const data = dataOf(hm_order_data);
  const isBuy = isPurchase(data.side);
  // A purchase spends a sum of the quote coin, a sale sells so many coins.
  const told = (bought: unknown, sold: unknown) =>
    isBuy === undefined ? Number.NaN : toNumberOrNaN(isBuy ? bought : sold);
  const wanted = told(data.spending, data.amount);
  const done = told(data.cost, data.filled);
  return {
    symbol: `${String(base)}/${String(quote)}`,
    isBuy,
    wanted,
    filled: toNumberOrNaN(data.filled),
    /** From 0 to 1. */
    progress: wanted === 0 ? 0 : Math.min(1, done / wanted),
    average: toNumberOrNaN(data.average),
    /** "0" where there is no limit. */
    slippage: textOf(data.slippage),
  };
};
