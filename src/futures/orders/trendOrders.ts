import { map, type Observable } from 'rxjs';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import { usePagedList } from '@/component/list/usePagedList';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { type Data, numberOf, recordsOf, textOf } from '@/trade_api/orders/fields';
import { type Fields, given, hosts, question } from '@/trade_api/requests';
import { type FuturesPage, pageOf } from '../account/requests';
import type { CustomOrderSide } from '../terms/orders';
import { TrendOrderMonitorType, TrendOrderStatus } from '../terms/triggers';

// Orders that wait at a line which the user has drawn on the chart.

export interface FutureTrendOrder {
  hm_order_id: string;
  /** BTC.PERP/USDT */
  symbol: string;
  /** To buy opens a long position, to sell a short one. */
  side: CustomOrderSide;
  status?: TrendOrderStatus;
  /** The state that lists show. */
  strategy_status?: TrendOrderStatus;
  monitor_price?: string;
  /** Whether the price has to fall to the line, or to rise to it. */
  monitor_type: TrendOrderMonitorType;
  /** In milliseconds. */
  create_time: number;
  /** When it fired, in milliseconds; this and the following only once it has. */
  monitor_ts: number;
  triggered_price?: string;
  avg_price?: string;
  filled?: string;
}

const statusOf = (value: unknown) => Object.values(TrendOrderStatus).find((status) => status === value);

const toTrendOrder = (row: Data): FutureTrendOrder => ({
  hm_order_id: String(row.hm_order_id),
  symbol: `${String(row.base)}/${String(row.quote)}`,
  side: row.side === 'SELL' ? 'SELL' : 'BUY',
  status: statusOf(row.status),
  strategy_status: statusOf(row.strategy_status),
  monitor_price: textOf(row.monitor_price),
  monitor_type: row.monitor_type === TrendOrderMonitorType.le ? 'LESS_EQUAL' : 'GREATER_EQUAL',
  create_time: numberOf(row.create_time),
  monitor_ts: numberOf(row.monitor_ts),
  triggered_price: textOf(row.triggered_price),
  avg_price: textOf(row.avg_price),
  filled: textOf(row.filled),
});

/** Whether an order still waits at its line. */
export const isTrendOrderRunning = (status?: TrendOrderStatus): boolean =>
  status === 'prepare' || status === 'waiting' || status === 'running';

export const isTrendOrderTriggered = ({ status }: Pick<FutureTrendOrder, 'status'>): boolean =>
  status === 'triggered';

const signed = { authType: AuthType.AccessAndTrader, signature: true };
const urlOf = (path: string) => `${hosts().futureApiHostV2}/smart_trigger/draw_line_order/${path}`;

const queryTrends =
  (path: string) =>
  (query: Fields): Observable<FuturesPage<FutureTrendOrder>> =>
    question<Data>(urlOf(path), given(query), signed).pipe(
      map((reply) => ({
        rows: recordsOf(reply?.items).map(toTrendOrder),
        next: pageOf(reply, 'items').next,
      })),
    );
export const getActiveTrends = queryTrends('opening');
export const getHistoryTrends = queryTrends('closed');

/** Nothing when there is no such order. */
export const getTrendOrder = (id: string): Observable<FutureTrendOrder | undefined> =>
  queryTrends(encodeURIComponent(id))({}).pipe(map(({ rows }) => rows[0]));

export const openTrendOrders = {
  key: ['futuresTrends', 'open'],
  // One that has just fired can still be among them.
  ask: () =>
    getActiveTrends({ page_size: 100 }).pipe(
      map(({ rows }) => rows.filter(({ status }) => isTrendOrderRunning(status))),
    ),
};

export const useOpenTrendOrders = (enabled = true) => useQuery({ ...openTrendOrders, enabled });

export const useTrendOrderHistory = (enabled = true) =>
  usePagedList({
    key: ['futuresTrends', 'history'],
    ask: (page_cursor) => getHistoryTrends({ page_size: 10, page_cursor }),
    enabled,
  });

export const cancelTrendsOrder = (id: string, tell: (end: End) => void = tellEnd()): Promise<End> =>
  change<string, unknown>({
    thing: `futures/trend/${id}`,
    what: 'cancel',
    choice: id,
    steps: async (hm_order_id, { send }) => {
      const reply = await send<unknown>(
        () =>
          Network.delete$({ url: urlOf(''), data: { hm_order_id, reason_by: '' }, ...signed, once: true }),
        () =>
          getTrendOrder(hm_order_id).pipe(
            map((order) => (order?.status?.startsWith('cancel') ? order : undefined)),
          ),
      );
      await queries.refresh(['futuresTrends']);
      return reply;
    },
    tell,
  });
