import { useState } from 'react';
import { firstValueFrom, map } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import type { EndedPosition } from '@/futures/records/endedPositions';
import { pageSizeOf, type RecordsFilter } from '@/futures/records/recordPages';
import { queryFutures, readPage } from '@/futures/requests';
import {
  type Data,
  decimalTextField,
  defineRecord,
  id,
  time,
  toDecimalText,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { omitEmptyFields } from '@/network/request/requests';
import { TrialFundAPI, type TrialRecord } from './TrialFundAPI';

export const TrialBalanceCoin = 'USDT';

export const trialBalanceKey = ['futuresTrialBalance'];
export const trialRecordsKey = ['futuresTrialRecords'];

const trialBalances: ServerQuery<Data[]> = {
  key: trialBalanceKey,
  queryFn: () =>
    queryFutures('/trial/balance').pipe(map((response) => toRecordList(toRecordOrEmpty(response).balances))),
};

/** Latest trial funds, also used up ones. Most users have none. */
const latestTrialFunds: ServerQuery<TrialRecord[]> = {
  key: [...trialRecordsKey, 'latest'],
  queryFn: () => TrialFundAPI.getRecords({ limit: 20 }),
  staleTime: minute,
};

/** Whether one of the funds may have paid a part of the user's costs and losses between two times. */
const mayHavePaid = (funds: readonly TrialRecord[], startTime: number, endTime = Infinity): boolean =>
  funds.some(({ amount, remaining_amount, create_time, expire_time }) => {
    const isUsed = Number(remaining_amount) < Number(amount);
    // Both are false for unknown times (`NaN`), so that such funds count, too.
    const hadExpired = expire_time <= startTime;
    const wasCreatedLater = create_time >= endTime;
    return isUsed && !hadExpired && !wasCreatedLater;
  });

/** Whether trial funds may have paid a part of the user's costs and losses since `startTime`. False if unknown. */
export const mayHaveUsedTrialFunds = async (startTime: number): Promise<boolean> =>
  mayHavePaid(await firstValueFrom(TrialFundAPI.getRecords({ limit: 20 })).catch(() => []), startTime);

/** Whether trial funds may have paid for an ended position, whose records leave that out. False if unknown. */
export const useMayHaveUsedTrialFunds = ({
  symbol,
  created_time,
  updated_time,
}: Pick<EndedPosition, 'symbol' | 'created_time' | 'updated_time'>): boolean => {
  // Funds that were loaded before the position ended don't contain what they have paid for it.
  const [age] = useState(() => Math.max(0, now() - updated_time));
  const { data = [] } = useQuery({ ...latestTrialFunds, staleTime: Math.min(minute, age) });
  return symbol.endsWith(`/${TrialBalanceCoin}`) && mayHavePaid(data, created_time, updated_time);
};

/** Balance of trial funds, which the exchange lends to new futures users. Empty if there are none or they are unknown. */
export const useFuturesTrialBalance = (
  coin: string = TrialBalanceCoin,
  options: { enabled?: boolean; refetchInterval?: number } = {},
) => {
  const { data, isFetching, refetch } = useQuery({ ...trialBalances, ...options });
  const [isHidden, setHidden] = useState(false);
  const coinBalance = isHidden ? undefined : data?.find((balance) => balance.coin === coin);
  // The server omits coins with a balance of 0.
  const amount = new SafeDecimal(coinBalance ? toDecimalText(coinBalance.trial_amount) : 0);
  return {
    trialBalance: amount.greaterThan(0) ? amount.toFixed(2, SafeDecimal.ROUND_DOWN) : '',
    /** Amount of the coin that the user can transfer out of the futures account. Empty if unknown, or without trial funds. */
    transferable: toOptionalText(coinBalance?.transferable) ?? '',
    loading: isFetching,
    isKnown: data !== undefined && !amount.isNaN(),
    refresh: () => {
      setHidden(false);
      void refetch();
    },
    /** Empties `trialBalance` and `transferable` until the next refresh. */
    reset: () => setHidden(true),
  };
};

/** An event of a trial fund, such as its payout or a fee discount. */
export interface TrialEvent {
  /** A `TrialEventType`. */
  event_type: string;
  /** Pair in the format of this service: see `convertTrialSymbolToMapKey`. */
  symbol: string;
  amount: string;
  /** What is left of the trial fund after the event. */
  remaining_amount: string;
  timestamp: number;
}

const toEvent: (row: Data) => TrialEvent = defineRecord({
  event_type: id(),
  symbol: id(),
  amount: decimalTextField(),
  remaining_amount: decimalTextField(),
  timestamp: time(),
});

/** Converts btc_usdt_perp to BTC.PERP/USDT. */
export const convertTrialSymbolToMapKey = (symbol: string): string => {
  const name = symbol.toUpperCase();
  const [base, quote, kind, ...others] = name.split('_');
  return kind === 'PERP' && !others.length ? `${base}.PERP/${quote}` : name;
};

/** Events of one trial fund. `requestId` is the `request_id` of its record. */
export const useTrialUsedDetails = ({
  requestId,
  limit = 20,
  active = true,
}: {
  requestId: string;
  limit?: number;
  active?: boolean;
}) =>
  usePagedList({
    key: ['futuresTrialDetails', requestId, limit],
    queryFn: (page_cursor) =>
      TrialFundAPI.fetchTrialUsedDetails({ request_id: requestId, limit, page_cursor }).pipe(
        map(readPage('events', toEvent)),
      ),
    enabled: active,
  });

/** All trial funds of the user, including ended ones. */
export const useTrialRecord = (recordsFilter: RecordsFilter = {}) => {
  const limit = pageSizeOf(recordsFilter);
  return usePagedList<TrialRecord, number>({
    key: [...trialRecordsKey, limit, recordsFilter.filterParams],
    queryFn: (end_time) =>
      TrialFundAPI.getRecords({
        ...recordsFilter.filterParams,
        limit,
        ...omitEmptyFields({ end_time }),
      }).pipe(
        // The next page contains older records than the last one of this page. A page that isn't full is the last.
        map((rows) => ({ rows, next: rows.length === limit ? rows.at(-1)?.create_time : undefined })),
      ),
    enabled: recordsFilter.active,
  });
};
