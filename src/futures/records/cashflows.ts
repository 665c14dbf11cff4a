import { map, type Observable } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import { queryFutures, readPage } from '@/futures/requests';
import {
  type Data,
  decimalTextField,
  defineRecord,
  id as idField,
  time,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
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

interface Transfer {
  time: number;
  coin: string;
  amount: string;
}

const toTransfer: (row: Data) => Transfer = defineRecord({
  time: time('timestamp'),
  coin: idField(),
  amount: decimalTextField(),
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

/** Returns a function for the cashflows of a position: undefined while loading, null if the exchange doesn't return them. */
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

const sumOf = (flows: readonly Cashflow[], coin: string): SafeDecimal =>
  flows
    .flatMap(({ coins }) => coins)
    .filter((flow) => flow.coin === coin)
    .reduce((sum, { amount }) => sum.plus(amount), new SafeDecimal(0));
const isProfit = ({ type }: Cashflow) => type === 'profit';

/** Total of all cashflows except profit, such as fees and funding, in one coin. Negative if the user has paid. */
export const costOf = (flows: readonly Cashflow[], coin: string): SafeDecimal =>
  sumOf(
    flows.filter((flow) => !isProfit(flow)),
    coin,
  );

/** Realized results of a position so far, in its quote coin. */
export interface RealizedResult {
  /** Profit of closed parts, after the costs of their liquidation. */
  profit: SafeDecimal;
  /** Fees and funding of the whole position, negative if the user has paid. */
  costs: SafeDecimal;
  /** Trading fees only, which `costs` includes. */
  fees: SafeDecimal;
  /**
   * Quantity of the closed parts, and the fees paid for them, above 0. Cashflows don't contain these: `useRealizedProfits` loads
   * them separately. Undefined if the exchange doesn't return them.
   */
  closed?: { quantity: SafeDecimal; fees: SafeDecimal };
}

interface ResultQuery {
  coin: string;
  /** Realized profit, used if the cashflows contain none. */
  realized: string;
}

/** Calculates the realized result of a position from its cashflows, without `closed`. */
export const realizedResultOf = (
  flows: readonly Cashflow[],
  { coin, realized }: ResultQuery,
): RealizedResult => {
  const profits = flows.filter(isProfit);
  const sumOfType = (name: string) =>
    sumOf(
      flows.filter(({ type }) => type === name),
      coin,
    );
  // Negative, as the user pays them. They only concern the part that was liquidated, so they reduce its profit. The other costs are
  // those of the whole position.
  const liquidationCosts = sumOfType('liquidation');
  return {
    profit: (profits.length ? sumOf(profits, coin) : new SafeDecimal(realized)).plus(liquidationCosts),
    costs: costOf(flows, coin).minus(liquidationCosts),
    fees: sumOfType('fee'),
  };
};

/** Total profit of a position after fees and funding. */
export const totalProfitAfterCosts = (flows: readonly Cashflow[], result: ResultQuery): SafeDecimal => {
  const { profit, costs } = realizedResultOf(flows, result);
  return profit.plus(costs);
};

/** Margin that the user has added to an isolated position, negative if withdrawn. */
export const useMarginTransfers = (position_id: string, isActive: boolean) =>
  usePagedList({
    key: ['futuresMarginTransfers', position_id],
    queryFn: (page_cursor) =>
      queryFutures('/trade/cashflow', { position_id, filter_type: 'transfer', page_cursor }).pipe(
        map(readPage('cashflows', toTransfer)),
      ),
    enabled: isActive,
  });
