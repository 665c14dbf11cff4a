import { map, type Observable } from 'rxjs';
import { queryGridProBalanceSequenceHandle, type BalanceChart } from '@/bot/detail/balanceChart';
import { botUrl, guardOf, isNewer } from '@/bot/kinds/botPaths';
import { displayOf } from '@/bot/read/displayOf';
import {
  cursorOf,
  type Data,
  dataOf,
  numberOf,
  recordsOf,
  requireList,
  toNumberOrNaN,
} from '@/network/answer/fields';
import { type Fields, given, hosts, question, rawToken } from '@/network/request/ask';
import { type OfBot, publicRecords } from './publicRecords';

// What has happened to a bot: its curve, the money that came and went, the changes that were made.

export interface OfOrder {
  orderId: string;
  orderType: string;
}

/** The curve of a bot's balance and profit. A chart keeps its last one when this fails. */
export const queryGridProBalanceSequence = (
  type: string,
  id: string,
  period?: number,
  isPublished = false,
): Observable<BalanceChart> =>
  (isPublished
    ? // Its service wants a period: 0 is the whole life.
      publicRecords('history_chart', { orderId: id, orderType: type }, { period: period ?? 0 })
    : question(
        botUrl('history_chart', type, `${id}/history_chart/`),
        isNewer('history_chart', type) ? given({ period }) : {},
      )
  ).pipe(map((reply) => queryGridProBalanceSequenceHandle(reply, type)));

export const toRecordPage = (answer: unknown) => ({
  nextPageToken: cursorOf(dataOf(answer).next_page_token) ?? null,
  orders: recordsOf(dataOf(answer).results),
});

/** Its transfers, by which one learns what has become of one that was started: the service that took it tells them. */
export const queryTransferRecord = (type: string, id: string, transferType?: string): Observable<Data[]> =>
  question(
    botUrl('transfer', type, `${id}/${isNewer('transfer_history', type) ? 'transfer_history' : 'transfer'}/`),
    given({ type: transferType }),
    guardOf(type),
  ).pipe(map((answer) => recordsOf(dataOf(answer).results)));

/** The same from the older service, whichever has taken the transfer. */
export const queryOlderTransferRecord = (
  type: string,
  id: string,
  transferType?: string,
): Observable<Data[]> =>
  question(`${hosts().TRADE_HOST}/orders/${type}/${id}/transfer/`, given({ type: transferType })).pipe(
    map((answer) => recordsOf(dataOf(answer).results)),
  );

export const queryTransferRecordV2 = ({ orderType, orderId, ...query }: OfOrder & Fields) =>
  question(botUrl('transferPages', orderType, `${orderId}/transfer/`), given(query)).pipe(map(toRecordPage));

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

/** When a rebalance has brought its coins back to their shares, and by which trades. */
export const querySROrderRecords = ({
  orderType,
  orderId,
  quote,
  nextPageToken,
  status,
}: OfOrder & { quote: string; nextPageToken?: string; status?: string }) =>
  question(
    `${hosts().TRADE_HOST}/orders/${orderType}/${orderId}/rebalance_records/`,
    given({ page_token: nextPageToken, status }),
    rawToken,
  ).pipe(
    map((answer) => ({
      nextPageToken: cursorOf(dataOf(answer).next_page_token),
      records: requireList(answer, 'results').map((record) => ({
        recordId: record.rebalance_record_id,
        timestamp: record.create_time,
        status: record.status,
        type: record.type,
        adjustInvestmentAmount: numberOf(record.adjust_investment_amount) || undefined,
        adjustInvestmentNominalAmount: numberOf(record.adjust_investment_nominal_amount) || undefined,
        detail: recordsOf(record.detail).map((line) => toTradeLine(line, quote)),
        noRecord: !record.detail,
      })),
    })),
  );

/** The kinds of income that are funding. */
export const fundingIncomes = [
  'auto_settlement_realized_funding_fee',
  'auto_settlement_realized_funding_fee_value',
  'funding_fee',
];

/** Funding fees and the like; of a hedge, those of one side where `trend` names it. */
export const fetchOrderIncomes = (
  id: string,
  type: string,
  pageToken?: string,
  incomeTypes?: readonly string[],
  trend?: string,
) =>
  question(
    `${hosts().TRADE_HOST}/orders/${type}/${id}/incomes/`,
    {
      ...(incomeTypes && { income_type__in: incomeTypes.join(',') }),
      ...given({ page_token: pageToken, trend }),
    },
    rawToken,
  ).pipe(map(dataOf));

/** How a grid's position was changed, the latest first. */
export const queryGridPositionRecordList = (id: string, type: string): Observable<Data[]> =>
  question(botUrl('adjustRecords', type, `${id}/adjust_record_list/`)).pipe(
    map((records) => recordsOf(records).toReversed()),
  );

export const queryGridPositionRecordListV2 = ({
  orderId,
  orderType,
  next_page_token,
}: OfOrder & { next_page_token?: string }) =>
  question(
    botUrl('pages', orderType, `${orderId}/adjust_record_list/`),
    given({ page_token: next_page_token }),
  ).pipe(map(dataOf));

export const recordsFrom =
  (operation: Parameters<typeof botUrl>[0], path: string) =>
  ({ orderId, orderType, isPublished, ...query }: OfBot & Fields) =>
    (isPublished
      ? publicRecords(path, { orderId, orderType }, query)
      : question(botUrl(operation, orderType, `${orderId}/${path}/`), query)
    ).pipe(map(dataOf));

export const queryGridReinvestList = recordsFrom('gridSettings', 'reinvest_list');
export const getCopyBotOrderFollowers = recordsFrom('pages', 'followers');
export const getCopyBotOrderShareSettledProfit = recordsFrom('pages', 'share_settled_profits');
export const getCopyBotOrderOperationList = recordsFrom('pages', 'operation_list');
/** What a bot has earned on each day, and one of these days in full (`day_ts`). */
export const queryDailyProfit = recordsFrom('pages', 'daily_profit');
export const queryDailyProfitDetail = recordsFrom('pages', 'daily_profit_detail');
/** What the signal has said that a bot follows. */
export const querySignalHistory = recordsFrom('pages', 'signal_history');
