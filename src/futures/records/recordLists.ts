import { map } from 'rxjs';
import { usePullRefreshV2 } from '@/component/list/usePullRefreshV2';
import { AuthType } from '@/network/request/AuthType';
import { type Data, recordsOf, textOf } from '@/trade_api/orders/fields';
import { type Fields, given, hosts, question } from '@/trade_api/requests';
import type { AccountTradeType } from '@/wallet/balances/AssetAPILib';
import { askFutures } from '../account/requests';
import { TransferStatus } from '../terms/funds';
import { TrialFundAPI } from '../trialFund/TrialFundAPI';

interface Wanted {
  /** Sent with every page; where a page begins, the list knows better. */
  filterParams?: Fields;
  limit?: number;
  active?: boolean;
}

/** Pages that end at a time: a full one may have another behind it, which ends where its last record is. */
const pageBefore = (records: Data[], limit: number, time: 'timestamp' | 'create_time') => ({
  hasMore: records.length === limit,
  params: { end_time: records.at(-1)?.[time] },
});

/** Pages that name the next one; "0" names none. */
const pageWithCursor = (reply: Data, name: string) => {
  const cursor = textOf(reply.next_page_cursor);
  const hasMore = cursor !== undefined && cursor !== '0';
  return { data: recordsOf(reply[name]), hasMore, params: { page_cursor: cursor } };
};

const sizeOf = ({ filterParams, limit = 10 }: Wanted) => Number(filterParams?.limit ?? limit);

/** What was moved between the bot account and the futures account. Failed transfers have moved nothing. */
export const useTransferRecord = (wanted: Wanted = {}) => {
  const limit = sizeOf(wanted);
  return usePullRefreshV2<Data, Fields>({
    key: ['futuresTransfers', limit, wanted.filterParams],
    query: (page) =>
      question<Data>(
        `${hosts().walletApiHost}/transfer_records/`,
        given({ ...wanted.filterParams, limit, ...page }),
        { authType: AuthType.AccessAndSpot },
      ).pipe(
        map((reply) => {
          const records = recordsOf(reply.records);
          return {
            data: records.filter(({ status }) => status !== TransferStatus.FAILED),
            ...pageBefore(records, limit, 'timestamp'),
          };
        }),
      ),
    active: wanted.active,
  });
};

/** What holding positions has brought in, or below 0 what it has cost. */
export const useFundingFeeRecord = ({
  accountType,
  ...wanted
}: Wanted & { accountType?: AccountTradeType } = {}) => {
  const limit = sizeOf(wanted);
  return usePullRefreshV2<Data, Fields>({
    key: ['futuresFundingFees', accountType, limit, wanted.filterParams],
    query: (page) =>
      askFutures<Data>(
        '/trade/funding_fee',
        { accountType, ...wanted.filterParams, limit, ...page },
        accountType,
      ).pipe(map((reply) => pageWithCursor(reply, 'fundings'))),
    active: wanted.active,
  });
};

/** All that positions have earned and paid, one by one: their results, fees and funding. */
export const useTradeCashflow = (wanted: Wanted = {}) => {
  const limit = sizeOf(wanted);
  return usePullRefreshV2<Data, Fields>({
    key: ['futuresCashflow', limit, wanted.filterParams],
    query: (page) =>
      askFutures<Data>('/trade/cashflow', { ...wanted.filterParams, limit, ...page }).pipe(
        map((reply) => pageWithCursor(reply, 'cashflows')),
      ),
    active: wanted.active,
  });
};

/** What has become of trial funds. */
export const useTrialRecord = (wanted: Wanted = {}) => {
  const limit = sizeOf(wanted);
  return usePullRefreshV2<Data, Fields>({
    key: ['futuresTrialRecords', limit, wanted.filterParams],
    query: (page) =>
      TrialFundAPI.getRecords({ ...wanted.filterParams, limit, ...page }).pipe(
        map((records) => ({ data: records, ...pageBefore(records, limit, 'create_time') })),
      ),
    active: wanted.active,
  });
};
