import { map, type Observable } from 'rxjs';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { usePagedList } from '@/component/list/usePagedList';
import { readPage } from '@/futures/requests';
import { type Data, defineRecord, enumValue, id as idField, text, time } from '@/network/answer/fields';
import type { ListPage } from '@/network/query/ListPage';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { type Fields, hosts, omitEmptyFields, sendQuery } from '@/network/request/requests';
import { CustomOrderSide } from '@/order/terms';
import { TrendOrderMonitorType, TrendOrderStatus } from '@/order/triggerTerms';

// Orders that are triggered at a line which the user has drawn in the website's chart. The app can only list and cancel them.

export interface FutureTrendOrder {
  hm_order_id: string;
  /** BTC.PERP/USDT */
  symbol: string;
  /** BUY opens a long position, SELL a short one. */
  side: CustomOrderSide | 'unknown';
  /** Decides whether the order is open. */
  status: TrendOrderStatus | 'unknown';
  /** Status displayed in lists. */
  strategy_status: TrendOrderStatus | 'unknown';
  /** Price of the drawn line. */
  monitor_price?: string;
  /** Whether the price has to rise or to fall to the line. */
  monitor_type: TrendOrderMonitorType | 'unknown';
  /** In milliseconds. */
  create_time: number;
  /** Time of the trigger in milliseconds, or `NaN`. This and the following fields are only set for triggered orders. */
  monitor_ts: number;
  triggered_price?: string;
  avg_price?: string;
  filled?: string;
}

const readOrder = defineRecord({
  hm_order_id: idField(),
  side: enumValue(CustomOrderSide),
  status: enumValue(TrendOrderStatus),
  strategy_status: enumValue(TrendOrderStatus),
  monitor_price: text(),
  monitor_type: enumValue(TrendOrderMonitorType),
  create_time: time(),
  monitor_ts: time(),
  triggered_price: text(),
  avg_price: text(),
  filled: text(),
});
const toTrendOrder = (row: Data): FutureTrendOrder => ({
  ...readOrder(row),
  symbol: `${String(row.base)}/${String(row.quote)}`,
});

/** Whether an order is pending. */
export const isTrendOrderRunning = (status?: FutureTrendOrder['status']): boolean =>
  status === 'prepare' || status === 'waiting' || status === 'running';

export const isTrendOrderTriggered = ({ status }: Pick<FutureTrendOrder, 'status'>): boolean =>
  status === 'triggered';

const signedRequest = { authType: AuthType.AccessAndTrader, signature: true };
const urlOf = (path: string) => `${hosts().futureApiHostV2}/smart_trigger/draw_line_order/${path}`;

const queryTrends =
  (path: string) =>
  (query: Fields): Observable<ListPage<FutureTrendOrder>> =>
    sendQuery(urlOf(path), omitEmptyFields(query), signedRequest).pipe(map(readPage('items', toTrendOrder)));
export const getActiveTrends = queryTrends('opening');
export const getHistoryTrends = queryTrends('closed');

/** Undefined if the order doesn't exist. */
export const getTrendOrder = (id: string): Observable<FutureTrendOrder | undefined> =>
  queryTrends(encodeURIComponent(id))({}).pipe(map(({ rows }) => rows[0]));

export const openTrendOrders = {
  key: ['futuresTrends', 'open'],
  // The list can contain an order that has just been triggered.
  queryFn: () =>
    getActiveTrends({ page_size: 100 }).pipe(
      map(({ rows }) => rows.filter(({ status }) => status === 'unknown' || isTrendOrderRunning(status))),
    ),
};

/** Milliseconds between requests, as there are no pushes for triggered orders. */
const pollInterval = 5000;

export const useOpenTrendOrders = (enabled = true) =>
  useQuery({ ...openTrendOrders, enabled, refetchInterval: pollInterval });

export const useTrendOrderHistory = (enabled = true) =>
  usePagedList({
    key: ['futuresTrends', 'history'],
    queryFn: (page_cursor) => getHistoryTrends({ page_size: 10, page_cursor }),
    enabled,
  });

/** Lock for changes of an order. */
export const trendLockKey = (id: string) => `futures/trend/${id}`;

export const cancelTrendsOrder = (
  id: string,
  onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
): Promise<ChangeOutcome> =>
  change<string, unknown>({
    lockKey: trendLockKey(id),
    kind: 'futures.cancelTrend',
    choice: id,
    precondition: noPrecondition('cancels the order, which never changes'),
    steps: async (hm_order_id, { send }) => {
      const response = await send<unknown>(
        () =>
          Network.delete$({
            url: urlOf(''),
            // The server requires `reason_by`, although it is always empty.
            data: { hm_order_id, reason_by: '' },
            ...signedRequest,
            once: true,
          }),
        // After a lost response: returns the order if it was cancelled.
        () =>
          getTrendOrder(hm_order_id).pipe(
            map((order) => (order?.status?.startsWith('cancel') ? order : undefined)),
          ),
      );
      await queries.refresh(['futuresTrends']);
      return response;
    },
    onOutcome,
  });
