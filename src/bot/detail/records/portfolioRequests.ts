import { map, type ObservedValueOf } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { displayOf } from '@/market/pair/displayOf';
import {
  type Data,
  requireList,
  toBoolean,
  toNumberOrNaN,
  toNumberOrZero,
  toOptionalText,
  toPageCursor,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { hosts, omitEmptyFields, rawToken, sendQuery } from '@/network/request/requests';
import type { BotOrderReference } from './recordRequests';

// Requests for the history of bots that hold a portfolio of coins, and trade to keep the share of each coin. "SR" stands for smart
// rebalancing.

/** A trade of a rebalancing. `quote`: coin in which the portfolio pays. */
export const toTradeLine = (line: Data, quote: string) => {
  const base = String(line.base);
  return {
    recordId: line.rebalance_record_id,
    base,
    baseDisplay: displayOf(base, quote).baseDisplay,
    side: line.side,
    amount: toNumberOrNaN(line.amount),
    averagePrice: toNumberOrNaN(line.average),
  };
};

/** Compositions of a portfolio after its start and after each change of its coins, in this order. */
export const querySRModifyCoinRecord = (id: string) =>
  sendQuery(`${hosts().TRADE_HOST}/orders/${ExchangeOrderType.SR}/${id}/snapshots/`, {}, rawToken).pipe(
    map((snapshots) =>
      toRecordList(snapshots).map((snapshot) => ({
        portfolio: toRecordList(snapshot.portfolio).map((coin) => ({
          snapshotId: coin.snapshot_id,
          base: String(coin.base),
          baseDisplay: displayOf(String(coin.base), String(snapshot.quote)).baseDisplay,
          percent: coin.percent,
          price: toNumberOrNaN(coin.price),
          currentBaseAmount: toNumberOrNaN(coin.current_base_amount),
          isDeleted: toBoolean(coin.is_deleted),
        })),
        snapshotId: toOptionalText(snapshot.snapshot_id) ?? '',
        currentQuoteAmount: toNumberOrNaN(snapshot.current_quote_amount),
        createTime: toTimestamp(snapshot.create_time),
        quote: String(snapshot.quote),
      })),
    ),
  );
export type CompositionRecord = ObservedValueOf<ReturnType<typeof querySRModifyCoinRecord>>[number];

/** Rebalancings of a portfolio, with their trades. */
export const querySROrderRecords = ({
  orderType,
  orderId,
  quote,
  nextPageToken,
  status,
}: BotOrderReference & { quote: string; nextPageToken?: string; status?: string }) =>
  sendQuery(
    `${hosts().TRADE_HOST}/orders/${orderType}/${orderId}/rebalance_records/`,
    omitEmptyFields({ page_token: nextPageToken, status }),
    rawToken,
  ).pipe(
    map((response) => ({
      nextPageToken: toPageCursor(toRecordOrEmpty(response).next_page_token),
      records: requireList(response, 'results').map((record) => ({
        recordId: record.rebalance_record_id,
        timestamp: record.create_time,
        status: record.status,
        type: record.type,
        // Undefined if no money was added or withdrawn at the same time.
        adjustInvestmentAmount: toNumberOrZero(record.adjust_investment_amount) || undefined,
        adjustInvestmentNominalAmount: toNumberOrZero(record.adjust_investment_nominal_amount) || undefined,
        detail: toRecordList(record.detail).map((line) => toTradeLine(line, quote)),
        noRecord: !record.detail,
      })),
    })),
  );
