import { map, type Observable } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { type Data, numberOf, textOf } from '@/trade_api/orders/fields';
import { fetchOrderIncomes } from '@/trade_api/bots/botRecords';
import { given, hosts, question } from '@/trade_api/requests';
import { toPage } from '../../detail/records/recordPage';
import { useRecords } from '../../detail/records/useRecords';

const { gridV4Futures, gridV4FuturesHedgeGrid, futures_martingale } = ExchangeOrderType;
const newerKinds: ReadonlySet<string> = new Set([gridV4Futures, gridV4FuturesHedgeGrid, futures_martingale]);

/** What has been changed of a bot, the latest first. */
export const adjustRecordListAPI = (
  id: string,
  type: string,
  page_token?: string,
  limit = 10,
): Observable<Data> => {
  const host = newerKinds.has(type) ? hosts().tradingBotApiHost : `${hosts().TRADE_HOST}/orders`;
  return question(`${host}/${type}/${id}/adjust_record_list/`, given({ limit, page_token }));
};

/** What has moved into and out of a bot. */
export const withDrawProfitListAPI = (
  id: string,
  type: string,
  page_token?: string,
  recordType?: string,
): Observable<Data> =>
  question(`${hosts().TRADE_HOST}/orders/${type}/${id}/transfer/`, given({ type: recordType, page_token }));

/** One change of a futures grid. Amounts are in the quote coin, prices those of the traded pair. */
export interface AdjustRecord {
  type: string;
  status: string;
  /** Milliseconds. */
  create_time: number;
  quote_investment: string;
  extra_margin: string;
  base_amount: string;
  avg_price: string;
  /** The range, where it was changed. */
  top?: string;
  bottom?: string;
  row?: string;
  /** Of a hedge. */
  trend?: string;
  /** Why it has failed. */
  reason?: string;
}
const toAdjustRecord = (record: Data): AdjustRecord => {
  const text = (name: string) => textOf(record[name]);
  return {
    type: text('type') ?? '',
    status: text('status') ?? '',
    create_time: numberOf(record.create_time),
    quote_investment: text('quote_investment') ?? '0',
    extra_margin: text('extra_margin') ?? '0',
    base_amount: text('base_amount') ?? '0',
    avg_price: text('avg_price') ?? '0',
    top: text('top'),
    bottom: text('bottom'),
    row: text('row'),
    trend: text('trend'),
    reason: text('reason'),
  };
};

const idOfAdjusted = ({ create_time, type, trend }: AdjustRecord) => `${create_time}/${type}/${trend}`;

export const useAdjustRecordList = (id: string, type: string, isVisible = true) =>
  useRecords({
    botId: id,
    isVisible,
    name: ['adjust'],
    ask: (token) => adjustRecordListAPI(id, type, token).pipe(map(toPage(toAdjustRecord))),
    idOf: idOfAdjusted,
  });

export interface TransferRecord {
  transfer_id: string;
  type: string;
  direction: 'in' | 'out';
  coin: string;
  amount: string;
  /** "success", "error", or anything else while it is under way. */
  status: string;
  /** Milliseconds. */
  create_time: number;
}
const toTransferRecord = (record: Data): TransferRecord => ({
  transfer_id: textOf(record.transfer_id) ?? '',
  type: textOf(record.type) ?? '',
  direction: record.direction === 'in' ? 'in' : 'out',
  coin: textOf(record.coin) ?? '',
  amount: textOf(record.amount) ?? '0',
  status: textOf(record.status) ?? '',
  create_time: numberOf(record.create_time),
});

const idOfTransfer = ({ transfer_id, create_time }: TransferRecord) => `${transfer_id}/${create_time}`;

interface OfBot {
  id: string;
  orderType: string;
  isVisible?: boolean;
}

/** The margin, profit or investment that has moved into and out of a bot; all of it without a type. */
export const useFetchTransferRecord = ({
  id,
  orderType,
  isVisible = true,
  type,
}: OfBot & { type?: string }) =>
  useRecords({
    botId: id,
    isVisible,
    name: ['transfer', type],
    ask: (token) => withDrawProfitListAPI(id, orderType, token, type).pipe(map(toPage(toTransferRecord))),
    idOf: idOfTransfer,
  });

/** What holding its position has earned and cost a bot. */
export interface Income {
  /** Less than 0 was paid. */
  amount: string;
  coin: string;
  /** Seconds; milliseconds for one-click positions. */
  timestamp: number;
}
const toIncome = (record: Data): Income => ({
  amount: textOf(record.amount) ?? '0',
  coin: textOf(record.coin) ?? '',
  timestamp: numberOf(record.timestamp),
});

const idOfIncome = ({ timestamp, coin, amount }: Income) => `${timestamp}/${coin}/${amount}`;

export const useFetchOrderIncome = ({
  id,
  orderType,
  isVisible = true,
  incomeTypes,
  trend,
}: OfBot & {
  incomeTypes?: readonly string[];
  /** One side of a hedge. */
  trend?: string;
}) =>
  useRecords({
    botId: id,
    isVisible,
    name: ['incomes', incomeTypes, trend],
    ask: (token) => fetchOrderIncomes(id, orderType, token, incomeTypes, trend).pipe(map(toPage(toIncome))),
    idOf: idOfIncome,
  });
