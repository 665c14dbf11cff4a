import { map } from 'rxjs';
import { usePullRefreshV2 } from '@/component/list/usePullRefreshV2';
import { type Data, numberOf, recordsOf, textOf } from '@/trade_api/orders/fields';
import { type Fields } from '@/trade_api/requests';
import type { AccountTradeType } from '@/wallet/balances/AssetAPILib';
import { askFutures } from '../account/requests';
import { TrialFundAPI, type TrialRecord } from '../trialFund/TrialFundAPI';
import { trialRecordsKey } from '../trialFund/trialBalance';

interface Wanted {
  /** Sent with every page; where a page begins, the list knows better. */
  filterParams?: Fields;
  limit?: number;
  active?: boolean;
}

/** Pages that end at a time: a full one may have another behind it, which ends where its last record is. */
const pageBefore = (records: readonly unknown[], limit: number, end_time: unknown) => ({
  hasMore: records.length === limit,
  params: { end_time },
});

/** Pages that name the next one; "0" names none. */
const pageWithCursor = <Item>(reply: Data, name: string, read: (row: Data) => Item) => {
  const cursor = textOf(reply.next_page_cursor);
  const hasMore = cursor !== undefined && cursor !== '0';
  return { data: recordsOf(reply[name]).map(read), hasMore, params: { page_cursor: cursor } };
};

const sizeOf = ({ filterParams, limit = 10 }: Wanted) => Number(filterParams?.limit ?? limit);

/** Amounts are below 0 where money went. */
export interface FundingFee {
  symbol: string;
  timestamp: number;
  funding_coin: string;
  funding_fee: string;
}

const toFundingFee = (row: Data): FundingFee => ({
  symbol: String(row.symbol),
  timestamp: numberOf(row.timestamp),
  funding_coin: String(row.funding_coin),
  funding_fee: textOf(row.funding_fee) ?? '0',
});

/** What holding positions has brought in, and what it has cost. */
export const useFundingFeeRecord = ({
  accountType,
  ...wanted
}: Wanted & { accountType?: AccountTradeType } = {}) => {
  const limit = sizeOf(wanted);
  return usePullRefreshV2<FundingFee, Fields>({
    key: ['futuresFundingFees', accountType, limit, wanted.filterParams],
    query: (page) =>
      askFutures<Data>(
        '/trade/funding_fee',
        { accountType, ...wanted.filterParams, limit, ...page },
        accountType,
      ).pipe(map((reply) => pageWithCursor(reply, 'fundings', toFundingFee))),
    active: wanted.active,
  });
};

export interface CashflowRecord {
  symbol: string;
  /** Why the money came, or went. */
  type: string;
  timestamp: number;
  coin: string;
  amount: string;
}

const toCashflow = (row: Data): CashflowRecord => ({
  symbol: String(row.symbol),
  type: String(row.type),
  timestamp: numberOf(row.timestamp),
  coin: String(row.coin),
  amount: textOf(row.amount) ?? '0',
});

/** All that positions have earned and paid, one by one: their results, fees and funding. */
export const useTradeCashflow = (wanted: Wanted = {}) => {
  const limit = sizeOf(wanted);
  return usePullRefreshV2<CashflowRecord, Fields>({
    key: ['futuresCashflow', limit, wanted.filterParams],
    query: (page) =>
      askFutures<Data>('/trade/cashflow', { ...wanted.filterParams, limit, ...page }).pipe(
        map((reply) => pageWithCursor(reply, 'cashflows', toCashflow)),
      ),
    active: wanted.active,
  });
};

/** What has become of trial funds. */
export const useTrialRecord = (wanted: Wanted = {}) => {
  const limit = sizeOf(wanted);
  return usePullRefreshV2<TrialRecord, Fields>({
    key: [...trialRecordsKey, limit, wanted.filterParams],
    query: (page) =>
      TrialFundAPI.getRecords({ ...wanted.filterParams, limit, ...page }).pipe(
        map((records) => ({ data: records, ...pageBefore(records, limit, records.at(-1)?.create_time) })),
      ),
    active: wanted.active,
  });
};
