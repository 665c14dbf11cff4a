import { map, type Observable } from 'rxjs';
import { queryFutures } from '@/futures/requests';
import {
  type Data,
  decimalTextField,
  defineRecord,
  id as idField,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { isRecord } from '@/network/values';
import { type EndedPosition } from './endedPositions';

interface FlowAmount {
  coin: string;
  amount: string;
}
/** Income and costs of a position, grouped by type. */
export interface Cashflow {
  /** Such as "profit", "fee" or "funding". */
  type: string;
  coins: FlowAmount[];
}

const toCashflow = ({ type, coins }: Data): Cashflow => ({
  type: String(type),
  coins: toRecordList(coins).map(defineRecord({ coin: idField(), amount: decimalTextField() })),
});

const flowsOf = (summary: unknown): Cashflow[] | undefined =>
  isRecord(summary) ? toRecordList(summary.items).map(toCashflow) : undefined;

/** Cashflows by position id. Undefined for positions that the response lacks. */
export const queryCashflows = (
  ids: readonly string[],
  isHistory: boolean,
): Observable<Partial<Record<string, Cashflow[]>>> =>
  queryFutures('/positions/cashflow_summary', { position_ids: ids.join(), is_active: !isHistory }).pipe(
    map((response) => {
      const cashflowsById = toRecordOrEmpty(toRecordOrEmpty(response).cashflows);
      return Object.fromEntries(ids.map((id) => [id, flowsOf(cashflowsById[id])]));
    }),
  );

/** Cashflows of an ended position. Undefined if the response lacks them. */
export const queryFinalCashflows = (id: string): Observable<Cashflow[] | undefined> =>
  queryCashflows([id], true).pipe(map((cashflowsById) => cashflowsById[id]));

const cashflowsOf = (position_id: string, isHistory: boolean): ServerQuery<Cashflow[]> => ({
  key: ['futuresCashflows', position_id, isHistory],
  queryFn: () => queryCashflows([position_id], isHistory).pipe(map((flows) => flows[position_id] ?? [])),
});

interface CashflowQuery {
  position_id: string;
  /** The position has ended. */
  isHistory: boolean;
  /** If false, no request is sent. */
  isActive?: boolean;
}

/** Cashflows of one position: undefined while loading, empty if the exchange doesn't return them. */
export const usePositionCashflow = ({ position_id, isHistory, isActive = true }: CashflowQuery) =>
  useQuery({ ...cashflowsOf(position_id, isHistory), enabled: isActive && position_id !== '' });

/**
 * Requests the cashflows of all `positions` at once. Returns a function that finds those of one position by its id: undefined while
 * loading, null if the exchange doesn't return them.
 */
export const useCashflows = (
  positions: readonly Pick<EndedPosition, 'position_id'>[],
  { isHistory, isActive = true }: Pick<CashflowQuery, 'isHistory' | 'isActive'>,
) => {
  const ids = positions.map(({ position_id }) => position_id);
  const { data } = useQuery({
    key: ['futuresCashflowsOf', isHistory, ids],
    queryFn: () => queryCashflows(ids, isHistory),
    enabled: isActive && ids.length > 0,
    keepPreviousData: true,
  });
  // While a new page loads, `data` lacks its positions.
  return (id: string) => (data && id in data ? (data[id] ?? null) : undefined);
};
