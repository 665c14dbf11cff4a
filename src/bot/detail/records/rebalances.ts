import { map, type Observable } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import {
  type Data,
  toNumberOrZero,
  toOptionalText,
  toRecordList,
  toTimestamp,
} from '@/network/answer/fields';
import { omitEmptyFields } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { querySROrderRecords, toTradeLine } from './portfolioRequests';
import { type RecordPage, toPage } from './recordPage';
import { getCopyBotOrderOperationList } from './recordRequests';

/** A rebalancing of a portfolio. */
export interface Rebalance {
  id: string;
  /** `add_position`, `reduce_position` or `modify_portfolio`. All other types are displayed as ordinary rebalancings. */
  type: string;
  /** Milliseconds. */
  time: number;
  /** Investment added at the same time, in the quote coin. Negative for withdrawals. */
  investmentChange?: number;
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
      id: toOptionalText(action.rebalance_record_id) ?? String(timestamp),
      type: toOptionalText(action.type) ?? '',
      time: toTimestamp(action.create_time) || toTimestamp(timestamp),
      investmentChange: toNumberOrZero(action.amount) || undefined,
      trades: toRecordList(action.portfolio).map((line) => toTradeLine(line, quote)),
    };
  };

/** Loads a page of a portfolio's rebalancings. `token` is the cursor of the page, undefined for the first one. */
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
            id: toOptionalText(recordId) ?? '',
            type: toOptionalText(type) ?? '',
            time: toTimestamp(timestamp),
            investmentChange: adjustInvestmentAmount,
            trades: detail,
          })),
        })),
      );
