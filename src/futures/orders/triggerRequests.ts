import { EMPTY, expand, forkJoin, map, type Observable, reduce } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import { askFutures, FutureAccountType, type FuturesPage, readPage } from '@/futures/requests';
import type { Fields } from '@/network/request/requests';
import type { TriggerModeUI } from '@/order/triggerTerms';
import { type FutureTriggerOrder, toTriggerOrder } from './triggerOrder';

const queryTriggers =
  (path: string) =>
  (filter: Fields = {}): Observable<FuturesPage<FutureTriggerOrder>> =>
    askFutures(path, { accountType: FutureAccountType, symbol_type: 'PERP', ...filter }).pipe(
      map(readPage('triggers', toTriggerOrder)),
    );
const queryActiveTriggers = queryTriggers('/smart_trigger/active');
const queryPastTriggers = queryTriggers('/smart_trigger/history');

/** Page after page, to the end. */
export const allPages = <Row>(
  query: (filter: Fields) => Observable<FuturesPage<Row>>,
): Observable<readonly Row[]> =>
  query({ limit: 100 }).pipe(
    expand(({ next }) => (next ? query({ limit: 100, page_cursor: next }) : EMPTY)),
    reduce((all: readonly Row[], { rows }) => [...all, ...rows], []),
  );

// The server tells of one of these at a time.
const plain = { trigger_function: 'NORMAL' };
const guards = { trigger_function: 'POSITION,ORDER,TRIGGER' };

type Triggers = readonly FutureTriggerOrder[];

/** All trigger orders that wait now, of a pair or of all: those that stand alone, and what guards something. */
export const waitingTriggers = (symbol?: string): Observable<Triggers> =>
  // A trailing stop may still wait for the price from which it follows.
  forkJoin(
    [plain, { ...guards, state: 'SUBMITTED,WAITING' }].map((kind) =>
      allPages((page) => queryActiveTriggers({ ...kind, symbol, ...page })),
    ),
  ).pipe(map((lists) => lists.flat()));

/** The latest trigger orders of a pair that have ended. */
export const endedTriggers = (symbol: string): Observable<Triggers> =>
  forkJoin([plain, guards].map((kind) => queryPastTriggers({ ...kind, symbol, limit: 100 }))).pipe(
    map((pages) => pages.flatMap(({ rows }) => rows)),
  );

const functionTypes: Record<TriggerModeUI, Fields> = {
  NORMAL: plain,
  TP_SL: { ...guards, trigger_type: 'GREATER_EQUAL,LESS_EQUAL' },
  TRACK_BACK: { ...guards, trigger_type: 'TRAILING_UP_BACK,TRAILING_DOWN_REV' },
};
/** The filter of one of the lists in which trigger orders that have ended are shown. */
export const getTriggerFunctionType = (kind: TriggerModeUI): Fields => functionTypes[kind];

/** Trigger orders that have fired, or were cancelled or refused. */
export const useTriggerHistory = (kind: TriggerModeUI, symbol?: string, enabled = true) =>
  usePagedList({
    key: ['futuresTriggerHistory', kind, symbol],
    ask: (page_cursor) => queryPastTriggers({ ...getTriggerFunctionType(kind), symbol, page_cursor }),
    enabled,
  });
