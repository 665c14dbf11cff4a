import { useState } from 'react';
import { map } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { type Data, numberOf, recordsOf, textOf } from '@/trade_api/orders/fields';
import { given } from '@/trade_api/requests';
import { askFutures } from '../account/requests';
import { sizeOf, type Wanted } from '../records/recordPages';
import { TrialFundAPI, type TrialRecord } from './TrialFundAPI';

export const TrialBalanceCoin = 'USDT';

export const trialBalanceKey = ['futuresTrialBalance'];
export const trialRecordsKey = ['futuresTrialRecords'];

/** The trial money of the futures account; empty where there is none, or it isn't known. */
export const useFuturesTrialBalance = (coin: string = TrialBalanceCoin) => {
  const { data, isFetching, refetch } = useQuery({
    key: trialBalanceKey,
    ask: () => askFutures<Data>('/trial/balance').pipe(map(({ balances }) => recordsOf(balances))),
  });
  const [isHidden, setHidden] = useState(false);
  const own = isHidden ? undefined : data?.find((balance) => balance.coin === coin);
  const amount = new SafeDecimal(textOf(own?.trial_amount));
  return {
    trialBalance: amount.greaterThan(0) ? amount.toFixed(2, SafeDecimal.ROUND_DOWN) : '',
    transferable: textOf(own?.transferable) ?? '',
    loading: isFetching,
    isKnown: data !== undefined,
    refresh: () => {
      setHidden(false);
      void refetch();
    },
    /** Empties both until the next refresh. */
    reset: () => setHidden(true),
  };
};

/** One event in the life of a trial fund. */
export interface TrialEvent {
  /** A `TrialEventType`. */
  event_type: string;
  /** A pair by the name that this service has for it: see `convertTrialSymbolToMapKey`. */
  symbol: string;
  amount: string;
  remaining_amount: string;
  timestamp: number;
}

const toEvent = (row: Data): TrialEvent => ({
  event_type: String(row.event_type),
  symbol: textOf(row.symbol) ?? '',
  amount: textOf(row.amount) ?? '0',
  remaining_amount: textOf(row.remaining_amount) ?? '0',
  timestamp: numberOf(row.timestamp),
});

/** BTC.PERP/USDT for btc_usdt_perp. */
export const convertTrialSymbolToMapKey = (symbol: string): string => {
  const name = symbol.toUpperCase();
  const [base, quote, kind, ...others] = name.split('_');
  return kind === 'PERP' && !others.length ? `${base}.PERP/${quote}` : name;
};

/** What has been paid with one trial fund. */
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
    ask: (page_cursor) =>
      TrialFundAPI.fetchTrialUsedDetails({ request_id: requestId, limit, page_cursor }).pipe(
        map(({ events, next_page_cursor }) => ({
          rows: recordsOf(events).map(toEvent),
          next: textOf(next_page_cursor),
        })),
      ),
    enabled: active,
  });

/** What has become of trial funds. */
export const useTrialRecord = (wanted: Wanted = {}) => {
  const limit = sizeOf(wanted);
  return usePagedList<TrialRecord, number>({
    key: [...trialRecordsKey, limit, wanted.filterParams],
    ask: (end_time) =>
      TrialFundAPI.getRecords({ ...wanted.filterParams, limit, ...given({ end_time }) }).pipe(
        // A full page may have another behind it, which ends where its last record is.
        map((rows) => ({ rows, next: rows.length === limit ? rows.at(-1)?.create_time : undefined })),
      ),
    enabled: wanted.active,
  });
};
