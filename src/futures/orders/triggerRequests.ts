import { first, forkJoin, map, merge, type Observable, of, switchMap } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import { FutureAccountType, queryFutures, readPage } from '@/futures/requests';
import type { ListPage } from '@/network/query/ListPage';
import { pagesUntil, rowsSince } from '@/network/query/pagesUntil';
import type { Fields } from '@/network/request/requests';
import type { TriggerModeUI } from '@/order/triggerTerms';
import { type FutureTriggerOrder, toTriggerOrder } from './triggerOrder';

const queryTriggers =
  (path: string) =>
  (filter: Fields = {}): Observable<ListPage<FutureTriggerOrder>> =>
    queryFutures(path, { accountType: FutureAccountType, symbol_type: 'PERP', ...filter }).pipe(
      map(readPage('triggers', toTriggerOrder)),
    );
const queryActiveTriggers = queryTriggers('/smart_trigger/active');
const queryPastTriggers = queryTriggers('/smart_trigger/history');

/** Fetches all pages of a list. */
export const allPages = <Row>(
  query: (filter: Fields) => Observable<ListPage<Row>>,
): Observable<readonly Row[]> => pagesUntil((page_cursor) => query({ limit: 100, page_cursor }));

// The server returns only one of these groups per request. Exits are take-profits, stop-losses and trailing stops: they belong to a
// position, an order or another trigger order.
const independentOrders = { trigger_function: 'NORMAL' };
const exitOrders = { trigger_function: 'POSITION,ORDER,TRIGGER' };

type Triggers = readonly FutureTriggerOrder[];

/** All pending trigger orders, including exits. `symbol`: only those of this pair. */
export const queryPendingTriggers = (symbol?: string): Observable<Triggers> =>
  // By default, the server omits the state WAITING, which only exits have: trailing stops before their activation price.
  forkJoin(
    [independentOrders, { ...exitOrders, state: 'SUBMITTED,WAITING' }].map((kind) =>
      allPages((page) => queryActiveTriggers({ ...kind, symbol, ...page })),
    ),
  ).pipe(map((lists) => lists.flat()));

/** Ended trigger orders of a pair that were created since a time, and possibly some older ones. */
export const queryEndedTriggers = (symbol: string, since: number): Observable<Triggers> =>
  forkJoin(
    [independentOrders, exitOrders].map((kind) =>
      rowsSince(
        (page_cursor) => queryPastTriggers({ ...kind, symbol, limit: 100, page_cursor }),
        'timestamp',
        since,
      ),
    ),
  ).pipe(map((lists) => lists.flat()));

/** Finds an ended trigger order, even if many others have ended since it was set. Emits undefined if it is still pending. */
export const findEndedTrigger = ({
  trigger_id: id,
  symbol,
}: Pick<FutureTriggerOrder, 'trigger_id' | 'symbol'>): Observable<FutureTriggerOrder | undefined> => {
  const findIn = (rows: Triggers) => rows.find(({ trigger_id }) => trigger_id === id);
  const searches = [independentOrders, exitOrders].map((kind) =>
    pagesUntil(
      (page_cursor) => queryPastTriggers({ ...kind, symbol, limit: 100, page_cursor }),
      (rows) => findIn(rows) !== undefined,
    ).pipe(map(findIn)),
  );
  return queryPendingTriggers(symbol).pipe(
    // The history doesn't contain pending orders, so searching for one there would load all pages.
    switchMap((pending) =>
      findIn(pending) ? of(undefined) : merge(...searches).pipe(first((row) => row !== undefined, undefined)),
    ),
  );
};

const functionTypes: Record<TriggerModeUI, Fields> = {
  NORMAL: independentOrders,
  TP_SL: { ...exitOrders, trigger_type: 'GREATER_EQUAL,LESS_EQUAL' },
  TRACK_BACK: { ...exitOrders, trigger_type: 'TRAILING_UP_BACK,TRAILING_DOWN_REV' },
};
/** Request filter for one of the history lists. */
export const getTriggerFunctionType = (kind: TriggerModeUI): Fields => functionTypes[kind];

/** Trigger orders that were triggered, cancelled or rejected. */
export const useTriggerHistory = (kind: TriggerModeUI, symbol?: string, enabled = true) =>
  usePagedList({
    key: ['futuresTriggerHistory', kind, symbol],
    queryFn: (page_cursor) => queryPastTriggers({ ...getTriggerFunctionType(kind), symbol, page_cursor }),
    enabled,
  });
