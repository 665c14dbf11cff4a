import { map, type Observable } from 'rxjs';
import { displayOf } from '../orders/displayOf';
import { type Data, numberOf, recordsOf, textOf } from '../orders/fields';
import { question, type Fields, given, hosts, rawToken } from '../requests';
import { queryGridProBalanceSequenceHandle, type BalanceChart } from './balanceChart';
import { botUrl, guardOf, isNewer } from './botPaths';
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

export const toRecordPage = (data: Data) => ({
  nextPageToken: textOf(data.next_page_token) ?? null,
  orders: recordsOf(data.results),
});

/** Its transfers, by which one learns what has become of one that was started: the service that took it tells them. */
export const queryTransferRecord = (type: string, id: string, transferType?: string): Observable<Data[]> =>
  question<Data>(
    botUrl('transfer', type, `${id}/${isNewer('transfer_history', type) ? 'transfer_history' : 'transfer'}/`),
    given({ type: transferType }),
    guardOf(type),
  ).pipe(map(({ results }) => recordsOf(results)));

/** The same from the older service, whichever has taken the transfer. */
export const queryOlderTransferRecord = (
  type: string,
  id: string,
  transferType?: string,
): Observable<Data[]> =>
  question<Data>(`${hosts().TRADE_HOST}/orders/${type}/${id}/transfer/`, given({ type: transferType })).pipe(
    map(({ results }) => recordsOf(results)),
  );

export const queryTransferRecordV2 = ({ orderType, orderId, ...query }: OfOrder & Fields) =>
  question<Data>(botUrl('transferPages', orderType, `${orderId}/transfer/`), given(query)).pipe(
    map(toRecordPage),
  );

export const toTradeLine = (line: Data, quote: string) => {
  const base = String(line.base);
  return {
    recordId: line.rebalance_record_id,
    base,
    baseDisplay: displayOf(base, quote).baseDisplay,
    side: line.side,
    amount: numberOf(line.amount),
    averagePrice: numberOf(line.average),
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
  question<Data>(
    `${hosts().TRADE_HOST}/orders/${orderType}/${orderId}/rebalance_records/`,
    given({ page_token: nextPageToken, status }),
    rawToken,
  ).pipe(
    map((data) => ({
      nextPageToken: textOf(data.next_page_token),
      records: recordsOf(data.results).map((record) => ({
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

/** Funding fees and the like; of a hedge, those of one side where `trend` names it. */
export const fetchOrderIncomes = (
  id: string,
  type: string,
  pageToken?: string,
  incomeTypes?: readonly string[],
  trend?: string,
) =>
  question<Data>(
    `${hosts().TRADE_HOST}/orders/${type}/${id}/incomes/`,
    {
      ...(incomeTypes && { income_type__in: incomeTypes.join(',') }),
      ...given({ page_token: pageToken, trend }),
    },
    rawToken,
  );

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
  question<Data>(
    botUrl('pages', orderType, `${orderId}/adjust_record_list/`),
    given({ page_token: next_page_token }),
  ).pipe(map((data) => ({ next_page_token: data.next_page_token, results: recordsOf(data.results) })));

export const recordsFrom =
  (operation: Parameters<typeof botUrl>[0], path: string) =>
  ({ orderId, orderType, isPublished, ...query }: OfBot & Fields) =>
    isPublished
      ? publicRecords<Data>(path, { orderId, orderType }, query)
      : question<Data>(botUrl(operation, orderType, `${orderId}/${path}/`), query);

export const queryGridReinvestList = recordsFrom('gridSettings', 'reinvest_list');
export const getCopyBotOrderFollowers = recordsFrom('pages', 'followers');
export const getCopyBotOrderShareSettledProfit = recordsFrom('pages', 'share_settled_profits');
export const getCopyBotOrderOperationList = recordsFrom('pages', 'operation_list');
/** What a bot has earned on each day, and one of these days in full (`day_ts`). */
export const queryDailyProfit = recordsFrom('pages', 'daily_profit');
export const queryDailyProfitDetail = recordsFrom('pages', 'daily_profit_detail');
/** What the signal has said that a bot follows. */
export const querySignalHistory = recordsFrom('pages', 'signal_history');
