/*
 * Turns a server's reply about a bot's history into the data of a chart, without sending requests
 * or keeping state. The exported function finds the list of points and converts each one. It then
 * derives the chart's period from the converted times, which therefore have to run from oldest to
 * newest. The number of transactions is summed from the raw points.
 */
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isRecord } from '@/network/values';
import { kindOf } from '../kinds/kinds';
import { type Data, recordsOf } from '../orders/fields';

/**
 * In seconds, like `time_block`.
 */
const day = 86_400;

const plain = (value: unknown) => new SafeDecimal(String(value ?? 0)).toFixed();
const orNull = (value: unknown) => value ?? null;

/**
 * The server's milliseconds become whole seconds: 1700000000000 gives 1700000000. The kind of bot
 * decides which field is its `profit` curve; without an entry it is the field `profit`, and then
 * equals `gridProfit`. `quote_amount` is passed on only if the point also has `balance_in_usdt`.
 */
const toPoint = (point: Data, type: string) => ({
  time_block: Number(
    NumberCommonUtils.formatterDecimal(new SafeDecimal(Number(point.timestamp)).div(1000), 0).toFixed(),
  ),
  profit: plain(point[kindOf(type)?.curve ?? 'profit']),
  gridProfit: plain(point.profit),
  balance: plain(point.balance),
  transactions: String(point.transaction ?? 0),
  investment: point.investment ?? point.quote_investment ?? '0',
  quote_price: point.quote_price,
  price: point.price,
  extra_margin: point.extra_margin,
  balance_in_usdt: orNull(point.balance_in_usdt),
  total_profit_in_usdt: orNull(point.total_profit_in_usdt),
  base_amount: orNull(point.base_amount),
  delta_grid_profit_usdt: orNull(point.delta_grid_profit_usdt),
  quote_amount: point.balance_in_usdt === undefined ? null : orNull(point.quote_amount),
});

/** The days that a chart covers: 1, 7 or 30. */
const periodOf = (seconds: number[]) => {
  // Compares only the last time with the first. An empty list gives 0, and a list with the newest
  // first gives a negative length, which would count as one day.
  const length = (seconds.at(-1) ?? 0) - (seconds[0] ?? 0);
  if (seconds.length < 2 || length <= day) return 1;
  // Everything between the two limits counts as 7: both 3 days (259,200 seconds) and 29 days do,
  // while 30 days (2,592,000 seconds) give 30.
  return length >= 30 * day ? 30 : 7;
};

/** A bot's curve from the reply of the server, which is a list of points or holds one. */
export const queryGridProBalanceSequenceHandle = (reply: unknown, type: string) => {
  // A list is used as it is; from any other record the points are taken out of `results`.
  const points = recordsOf(isRecord(reply) && !Array.isArray(reply) ? reply.results : reply);
  const sequence = points.map((point) => toPoint(point, type));
  // Points without a transaction count add 0: counts of 3, none and 2 make 5.
  return {
    period_type: periodOf(sequence.map(({ time_block }) => time_block)),
    previous_history_trx: points.reduce((sum, { transaction }) => sum + Number(transaction ?? 0), 0),
    sequence,
  };
};
export type BalanceChart = ReturnType<typeof queryGridProBalanceSequenceHandle>;
