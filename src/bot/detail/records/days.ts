import { map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { profitRulesOf } from '@/bot/detail/profits';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import {
  type Data,
  toDecimalText,
  toNumberOrNaN,
  toOptionalText,
  toPageCursor,
  toRecordList,
  toTimestamp,
} from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { fromUtcDay, toUtcDay } from '@/network/date/days';
import { omitEmptyFields } from '@/network/request/requests';
import { queryGridPairedCloseOrderListV2Handle as convertTradePage } from './pairedOrders';
import { type Payment, toPayment } from './payments';
import { type RecordPage, toPage } from './recordPage';
import { queryDailyProfit, queryDailyProfitDetail } from './recordRequests';
import { toTradePair, type TradePair } from './tradePairs';
import { useRecords } from './useRecords';

type Bot = Pick<ExchangeOrder, 'id' | 'orderType' | 'isPublished'>;

/** Profit of a bot on one day in one coin, for the list of daily profits. Tapping a day opens its trades or payments. */
export interface Day {
  /** Local midnight of the date, in milliseconds. The server's days are in UTC. */
  time: number;
  coin: string;
  profit: string;
  /** Profit of this day as a fraction of the investment. Undefined if that is in another coin. */
  rate?: string;
  /** Number of trades or payments. */
  count: number;
}
const toDay = (day: Data): Day => ({
  time: fromUtcDay(toTimestamp(day.timestamp)),
  coin: toOptionalText(day.coin) ?? '',
  // Recurring plans use another field name.
  profit: toDecimalText(day.profit ?? day.staking_profit),
  // `api` is the server's name for the rate.
  rate: toOptionalText(day.api),
  count: toNumberOrNaN(day.count),
});

export const idOfDay = ({ time, coin }: Pick<Day, 'time' | 'coin'>) => `${time}/${coin}`;

export const botDays = (
  { id, orderType, isPublished }: Bot,
  page_token?: string,
): Observable<RecordPage<Day>> =>
  queryDailyProfit({ orderId: id, orderType, isPublished, ...omitEmptyFields({ page_token }) }).pipe(
    map(toPage(toDay, 'records')),
  );

/**
 * Whether the bot ran all day. The rate of a day with payments is shown per year, as 365 times its `rate`. That would be too low
 * for the first and the last day, on which the bot misses some of the payments.
 */
export const ranAllDay = (
  { timestamp, isRunning, closeTimestamp }: Pick<ExchangeOrder, 'timestamp' | 'isRunning' | 'closeTimestamp'>,
  { time }: Pick<Day, 'time'>,
): boolean => {
  const [start, end] = [toUtcDay(time), isRunning ? now() : closeTimestamp];
  return start >= timestamp && end !== undefined && start + 24 * hour <= end;
};

export const useDays = (bot: Bot, isVisible: boolean) =>
  useRecords({
    botId: bot.id,
    isPublished: bot.isPublished,
    isVisible,
    name: ['days'],
    queryFn: (token) => botDays(bot, token),
    idOf: idOfDay,
  });

export const hasTradeProfit = ({ orderType }: Pick<ExchangeOrder, 'orderType'>) =>
  profitRulesOf(orderType).earnsBy === 'trades';

/** Number of trades or payments on a day. Undefined if unknown. */
export const countText = (bot: Bot, { count }: Pick<Day, 'count'>): string | undefined =>
  Number.isNaN(count)
    ? undefined
    : $st(hasTradeProfit(bot) ? 'bot_records_day_trades' : 'bot_records_day_payments', { count });

type DayId = Pick<Day, 'time' | 'coin'>;
const createDayQuery =
  <Item>(read: (records: readonly Data[]) => Item[]) =>
  (
    { id, orderType, isPublished }: Bot,
    { time, coin }: DayId,
    page_token?: string,
  ): Observable<RecordPage<Item>> =>
    queryDailyProfitDetail({
      orderId: id,
      orderType,
      isPublished,
      day_ts: toUtcDay(time),
      coin,
      ...omitEmptyFields({ page_token }),
    }).pipe(
      map(({ records, next_page_token }) => ({
        records: read(toRecordList(records)),
        next: toPageCursor(next_page_token),
      })),
    );

/** Trades of a grid on one day. */
export const tradesOfDay = createDayQuery<TradePair>((results) =>
  convertTradePage({ results }).pairedOrderList.map(toTradePair),
);
/** Recurring plans name the amount `staking_profit`. */
const toPaymentOfDay = (payment: Data): Payment =>
  payment.staking_profit === undefined
    ? toPayment(payment)
    : toPayment({ ...payment, amount: payment.staking_profit });
/** Payments to a bot on one day. */
export const paymentsOfDay = createDayQuery((payments) => payments.map(toPaymentOfDay));
