import { map, type Observable } from 'rxjs';
import {
  queryGridProBalanceSequenceHandle as toBalanceChart,
  type BalanceChart,
} from '@/bot/detail/balanceChart';
import { botUrl, extraCredentialsOf, usesNewerService } from '@/bot/kinds/botPaths';
import { type Data, toPageCursor, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { type Fields, hosts, omitEmptyFields, rawToken, sendQuery } from '@/network/request/requests';
import { publicRecords, type RecordsReference } from './publicRecords';

// Requests for the history of a bot: its profit chart, transfers and changes. Some expect the bot's type first, others its id.
//
// There are an older and a newer service. `botUrl` selects one by the operation, such as 'transfer', and the bot's type: the newer
// one handles the `newerOperations` of the type, listed in `bot/kinds`, and the older one all others. The operation 'newerService'
// is for lists that only the newer one has.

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
        botUrl('profitChart', type, `${id}/history_chart/`),
        usesNewerService('profitChart', type) ? omitEmptyFields({ period }) : {},
      )
  ).pipe(map((chart) => toBalanceChart(chart, type)));

const toRecords = (response: unknown): Data[] => toRecordList(toRecordOrEmpty(response).results);

export const toRecordPage = (response: unknown) => ({
  nextPageToken: toPageCursor(toRecordOrEmpty(response).next_page_token) ?? null,
  orders: toRecords(response),
});

/** Transfers into and out of a bot, for finding the result of a new one. */
export const queryTransferRecord = (type: string, id: string, transferType?: string): Observable<Data[]> => {
  // Some bot types list their transfers at `transfer_history` instead of `transfer`.
  const url = usesNewerService('transfer_history', type)
    ? botUrl('transfer_history', type, `${id}/transfer_history/`)
    : botUrl('transfer', type, `${id}/transfer/`);
  return sendQuery(url, omitEmptyFields({ type: transferType }), extraCredentialsOf(type)).pipe(
    map(toRecords),
  );
};

/** Needed for copy bots in addition to `queryTransferRecord`: either service can have the record of their transfers. */
export const queryTransferRecordFromOlderService = (
  type: string,
  id: string,
  transferType?: string,
): Observable<Data[]> =>
  sendQuery(
    `${hosts().TRADE_HOST}/orders/${type}/${id}/transfer/`,
    omitEmptyFields({ type: transferType }),
  ).pipe(map(toRecords));

/** All transfers into and out of a bot by pages, for display. */
export const queryTransferRecordV2 = ({ orderType, orderId, ...query }: BotOrderReference & Fields) =>
  sendQuery(botUrl('transferPages', orderType, `${orderId}/transfer/`), omitEmptyFields(query)).pipe(
    map(toRecordPage),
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

/** All changes of a grid's position, latest first. Only needed for bot types whose changes can't be loaded by pages. */
export const queryGridPositionRecordList = (id: string, type: string): Observable<Data[]> =>
  sendQuery(botUrl('allAdjustments', type, `${id}/adjust_record_list/`)).pipe(
    map((records) => toRecordList(records).toReversed()),
  );

/** Changes of a grid's position by pages, from the newer service. */
export const queryGridPositionRecordListV2 = ({
  orderId,
  orderType,
  next_page_token,
}: BotOrderReference & { next_page_token?: string }) =>
  sendQuery(
    botUrl('newerService', orderType, `${orderId}/adjust_record_list/`),
    omitEmptyFields({ page_token: next_page_token }),
  ).pipe(map(toRecordOrEmpty));

/** Creates the request for a list of records. `operation`: see above. Published bots have a service of their own. */
export const recordsFrom =
  (operation: Parameters<typeof botUrl>[0], path: string) =>
  ({ orderId, orderType, isPublished, ...query }: RecordsReference & Fields) =>
    (isPublished
      ? publicRecords(path, { orderId, orderType }, query)
      : sendQuery(botUrl(operation, orderType, `${orderId}/${path}/`), query)
    ).pipe(map(toRecordOrEmpty));

/** Profits that a grid has reinvested. The service is the same as for changing its settings. */
export const queryGridReinvestList = recordsFrom('gridSettings', 'reinvest_list');
/** Users who copy a bot. */
export const getCopyBotOrderFollowers = recordsFrom('newerService', 'followers');
/** The leader's shares of the followers' profits that were paid out. */
export const getCopyBotOrderShareSettledProfit = recordsFrom('newerService', 'share_settled_profits');
/** Log of all changes of a bot, such as another stop-loss or added money. Despite the name, not only for copies. */
export const getCopyBotOrderOperationList = recordsFrom('newerService', 'operation_list');
/** Daily profits, and the details of one day (`day_ts`). */
export const queryDailyProfit = recordsFrom('newerService', 'daily_profit');
export const queryDailyProfitDetail = recordsFrom('newerService', 'daily_profit_detail');
/** Past signals that a bot has followed. */
export const querySignalHistory = recordsFrom('newerService', 'signal_history');
