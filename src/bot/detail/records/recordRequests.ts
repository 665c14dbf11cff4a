import { map, type Observable, type ObservedValueOf } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import {
  queryGridProBalanceSequenceHandle as toBalanceChart,
  type BalanceChart,
} from '@/bot/detail/balanceChart';
import { botUrl, extraCredentialsOf, usesNewerService } from '@/bot/kinds/botPaths';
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
import { type Fields, hosts, omitEmptyFields, rawToken, sendQuery } from '@/network/request/requests';
import { publicRecords, type RecordsReference } from './publicRecords';

// Requests for the history of a bot: its profit chart, transfers and changes. Some expect the bot's type first, others its id.
// An older and a newer service provide them: `botUrl` selects one by the operation, its first argument, and the bot's type.
// "SR" stands for smart rebalancing: these bots hold a portfolio of coins, and trade to keep the share of each coin.

export interface BotOrderReference {
  orderId: string;
  orderType: string;
}

/** Profit chart of a bot. `period`: number of days, by default since its start. */
export const queryGridProBalanceSequence = (
  type: string,
  id: string,
  period?: number,
  isPublished = false,
): Observable<BalanceChart> =>
  (isPublished
    ? // The public service requires a period: 0 means since the start of the bot.
      publicRecords('history_chart', { orderId: id, orderType: type }, { period: period ?? 0 })
    : sendQuery(
        botUrl('history_chart', type, `${id}/history_chart/`),
        usesNewerService('history_chart', type) ? omitEmptyFields({ period }) : {},
      )
  ).pipe(map((chart) => toBalanceChart(chart, type)));

export const toRecordPage = (response: unknown) => ({
  nextPageToken: toPageCursor(toRecordOrEmpty(response).next_page_token) ?? null,
  orders: toRecordList(toRecordOrEmpty(response).results),
});

/** Transfers into and out of a bot. Also used to find the result of a new transfer. */
export const queryTransferRecord = (type: string, id: string, transferType?: string): Observable<Data[]> => {
  // For some bot types, the newer service lists past transfers under a path of their own.
  const path = usesNewerService('transfer_history', type) ? 'transfer_history' : 'transfer';
  return sendQuery(
    botUrl('transfer', type, `${id}/${path}/`),
    omitEmptyFields({ type: transferType }),
    extraCredentialsOf(type),
  ).pipe(map((response) => toRecordList(toRecordOrEmpty(response).results)));
};

/** Same as `queryTransferRecord`, but from the older service, which can also record transfers of copy bots. */
export const queryOlderTransferRecord = (
  type: string,
  id: string,
  transferType?: string,
): Observable<Data[]> =>
  sendQuery(
    `${hosts().TRADE_HOST}/orders/${type}/${id}/transfer/`,
    omitEmptyFields({ type: transferType }),
  ).pipe(map((response) => toRecordList(toRecordOrEmpty(response).results)));

/** Transfers of a bot by pages, with the token of the next one. */
export const queryTransferRecordV2 = ({ orderType, orderId, ...query }: BotOrderReference & Fields) =>
  sendQuery(botUrl('transferPages', orderType, `${orderId}/transfer/`), omitEmptyFields(query)).pipe(
    map(toRecordPage),
  );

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

/** Income types for funding. */
export const fundingIncomes = [
  'auto_settlement_realized_funding_fee',
  'auto_settlement_realized_funding_fee_value',
  'funding_fee',
];

/** Funding fees and other income, by default of all types. `trend`: selects one side of a hedge. */
export const fetchOrderIncomes = (
  id: string,
  type: string,
  pageToken?: string,
  incomeTypes?: readonly string[],
  trend?: string,
) =>
  sendQuery(
    `${hosts().TRADE_HOST}/orders/${type}/${id}/incomes/`,
    {
      ...(incomeTypes && { income_type__in: incomeTypes.join(',') }),
      ...omitEmptyFields({ page_token: pageToken, trend }),
    },
    rawToken,
  ).pipe(map(toRecordOrEmpty));

/** All changes of a grid's position, latest first. `gridChanges.ts` only requests them for bot types without pages. */
export const queryGridPositionRecordList = (id: string, type: string): Observable<Data[]> =>
  sendQuery(botUrl('adjustRecords', type, `${id}/adjust_record_list/`)).pipe(
    map((records) => toRecordList(records).toReversed()),
  );

/** Changes of a grid's position by pages, from the newer service. */
export const queryGridPositionRecordListV2 = ({
  orderId,
  orderType,
  next_page_token,
}: BotOrderReference & { next_page_token?: string }) =>
  sendQuery(
    botUrl('pages', orderType, `${orderId}/adjust_record_list/`),
    omitEmptyFields({ page_token: next_page_token }),
  ).pipe(map(toRecordOrEmpty));

/**
 * Creates the request for a list of records. `operation` selects the service: `pages` for lists that only the newer one provides.
 * Records of published bots come from the public service.
 */
export const recordsFrom =
  (operation: Parameters<typeof botUrl>[0], path: string) =>
  ({ orderId, orderType, isPublished, ...query }: RecordsReference & Fields) =>
    (isPublished
      ? publicRecords(path, { orderId, orderType }, query)
      : sendQuery(botUrl(operation, orderType, `${orderId}/${path}/`), query)
    ).pipe(map(toRecordOrEmpty));

export const queryGridReinvestList = recordsFrom('gridSettings', 'reinvest_list');
export const getCopyBotOrderFollowers = recordsFrom('pages', 'followers');
export const getCopyBotOrderShareSettledProfit = recordsFrom('pages', 'share_settled_profits');
export const getCopyBotOrderOperationList = recordsFrom('pages', 'operation_list');
/** Daily profits, and the details of one day (`day_ts`). */
export const queryDailyProfit = recordsFrom('pages', 'daily_profit');
export const queryDailyProfitDetail = recordsFrom('pages', 'daily_profit_detail');
/** Past signals that a bot has followed. */
export const querySignalHistory = recordsFrom('pages', 'signal_history');
