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

const flowsOf = (summary: unknown): Cashflow[] | null =>
  isRecord(summary) ? toRecordList(summary.items).map(toCashflow) : null;

/** Cashflows by position id. Null for positions that the response lacks. */
export const queryCashflows = (
  ids: readonly string[],
  isHistory: boolean,
): Observable<Partial<Record<string, Cashflow[] | null>>> =>
  queryFutures('/positions/cashflow_summary', { position_ids: ids.join(), is_active: !isHistory }).pipe(
    map((response) => {
      const cashflowsById = toRecordOrEmpty(toRecordOrEmpty(response).cashflows);
      return Object.fromEntries(ids.map((id) => [id, flowsOf(cashflowsById[id])]));
    }),
  );

/** Cashflows of an ended position. Null if the response lacks them. */
export const queryFinalCashflows = (id: string): Observable<Cashflow[] | null> =>
  queryCashflows([id], true).pipe(map((cashflowsById) => cashflowsById[id] ?? null));

interface CashflowQuery {
  position_id: string;
  /** The position has ended. */
  isHistory: boolean;
}

/** Cashflows of one position, for a list: undefined while loading, empty if the response lacks them. */
export const usePositionCashflow = ({ position_id, isHistory }: CashflowQuery) =>
  useQuery({
    key: ['futuresCashflows', position_id, isHistory],
    queryFn: () => queryCashflows([position_id], isHistory).pipe(map((flows) => flows[position_id] ?? [])),
    enabled: position_id !== '',
  });

/**
 * Requests the cashflows of all `positions` at once. Returns a function that finds those of one position by its id: undefined while
 * loading, null if the response lacks them. If `isEnabled` is false, no request is sent.
 */
export const useCashflows = (
  positions: readonly Pick<EndedPosition, 'position_id'>[],
  { isHistory, isEnabled = true }: Pick<CashflowQuery, 'isHistory'> & { isEnabled?: boolean },
) => {
  const ids = positions.map(({ position_id }) => position_id);
  const { data } = useQuery({
    key: ['futuresCashflowsOf', isHistory, ids],
    queryFn: () => queryCashflows(ids, isHistory),
    enabled: isEnabled && ids.length > 0,
    keepPreviousData: true,
  });
  // While a new page loads, `data` lacks its positions.
  return (id: string) => data?.[id];
};
