import { map, type Observable } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { type Data, numberOf, recordsOf, textOf, timeOf } from '@/network/answer/fields';
import { omitEmptyFields } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { type RecordPage, toPage } from './recordPage';
import { getCopyBotOrderOperationList, querySROrderRecords, toTradeLine } from './recordRequests';

/** A rebalancing of a portfolio. */
export interface Rebalance {
  id: string;
  type: string;
  /** Milliseconds. */
  time: number;
  /** Investment added or withdrawn at the same time, in the quote coin. */
  moved?: number;
  trades: readonly Pick<
    ReturnType<typeof toTradeLine>,
    'base' | 'baseDisplay' | 'side' | 'amount' | 'averagePrice'
  >[];
}

/** Converts an entry in the log of a published portfolio, which has other field names. */
const fromLog =
  (quote: string) =>
  ({ timestamp, payload }: Data): Rebalance => {
    const action: Data = isRecord(payload) ? payload : {};
    return {
      id: textOf(action.rebalance_record_id) ?? String(timestamp),
      type: textOf(action.type) ?? '',
      time: timeOf(action.create_time) || timeOf(timestamp),
      moved: numberOf(action.amount) || undefined,
      trades: recordsOf(action.portfolio).map((line) => toTradeLine(line, quote)),
    };
  };

export const rebalances = (
  { id, orderType, quote, isPublished }: ExchangeOrder,
  token?: string,
): Observable<RecordPage<Rebalance>> =>
  isPublished
    ? getCopyBotOrderOperationList({
        orderId: id,
        orderType,
        isPublished,
        ...omitEmptyFields({ page_token: token }),
      }).pipe(map(toPage(fromLog(quote), 'list')))
    : querySROrderRecords({ orderId: id, orderType, quote, nextPageToken: token }).pipe(
        map(({ records, nextPageToken }) => ({
          next: nextPageToken,
          records: records.map(({ recordId, type, timestamp, adjustInvestmentAmount, detail }) => ({
            id: textOf(recordId) ?? '',
            type: textOf(type) ?? '',
            time: timeOf(timestamp),
            moved: adjustInvestmentAmount,
            trades: detail,
          })),
        })),
      );
