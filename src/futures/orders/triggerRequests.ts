import { EMPTY, expand, map, type Observable, reduce } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import type { Data } from '@/trade_api/orders/fields';
import type { Fields } from '@/trade_api/requests';
import { askFutures, type FuturesPage, pageOf } from '../account/requests';
import type { TriggerModeUI } from '../terms/triggers';
import { type FutureTriggerOrder, toTriggerOrder } from './triggerOrder';

const queryTriggers =
  (path: string) =>
  (filter: Fields = {}): Observable<FuturesPage<FutureTriggerOrder>> =>
    askFutures<Data>(path, { symbol_type: 'PERP', ...filter }).pipe(
      map((reply) => {
        const { rows, next } = pageOf<Data>(reply, 'triggers');
        return { rows: rows.map(toTriggerOrder), next };
      }),
    );
export const queryActiveTriggers = queryTriggers('/smart_trigger/active');
export const queryPastTriggers = queryTriggers('/smart_trigger/history');

/** The trigger orders of a pair that wait now. */
export const waitingTriggers = (symbol: string): Observable<readonly FutureTriggerOrder[]> =>
  queryActiveTriggers({ symbol, limit: 100 }).pipe(map(({ rows }) => rows));

/** Page after page, to the end. */
export const allPages = <Row>(
  query: (filter: Fields) => Observable<FuturesPage<Row>>,
): Observable<readonly Row[]> =>
  query({ limit: 100 }).pipe(
    expand(({ next }) => (next ? query({ limit: 100, page_cursor: next }) : EMPTY)),
    reduce((all: readonly Row[], { rows }) => [...all, ...rows], []),
  );

const guards = 'POSITION,ORDER,TRIGGER';
const functionTypes: Record<TriggerModeUI, Fields> = {
  NORMAL: { trigger_function: 'NORMAL' },
  TP_SL: { trigger_function: guards, trigger_type: 'GREATER_EQUAL,LESS_EQUAL' },
  TRACK_BACK: { trigger_function: guards, trigger_type: 'TRAILING_UP_BACK,TRAILING_DOWN_REV' },
};
/** The filter of one of the lists in which trigger orders are shown. */
export const getTriggerFunctionType = (kind: TriggerModeUI): Fields => functionTypes[kind];

/** Trigger orders that have fired, or were cancelled or refused. */
export const useTriggerHistory = (kind: TriggerModeUI, symbol?: string, enabled = true) =>
  usePagedList({
    key: ['futuresTriggerHistory', kind, symbol],
    ask: (page_cursor) => queryPastTriggers({ ...getTriggerFunctionType(kind), symbol, page_cursor }),
    enabled,
  });
