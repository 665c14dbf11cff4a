import { map } from 'rxjs';
import { usePagedList } from '@/component/list/usePagedList';
import { pageSizeOf, type RecordsFilter } from '@/futures/records/recordPages';
import { readPage } from '@/futures/requests';
import { type Data, decimalTextField, defineRecord, id, time } from '@/network/answer/fields';
import { omitEmptyFields } from '@/network/request/requests';
import { TrialFundAPI, type TrialRecord } from './TrialFundAPI';

export const trialRecordsKey = ['futuresTrialRecords'];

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
