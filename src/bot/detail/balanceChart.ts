import { kindOf } from '@/bot/kinds/kinds';
import {
  type Data,
  toDecimalText,
  toNumberOrZero,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { day, second } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** "NaN" if unknown. */
const toPlainText = (value: unknown) => new SafeDecimal(toDecimalText(value)).toFixed();
const orNull = (value: unknown) => value ?? null;

const toPoint = (point: Data, type: string) => ({
  // In seconds.
  time_block: Math.floor(toTimestamp(point.timestamp) / 1000),
  // Total profit. For types without it, both fields contain the realized profit.
  profit: toPlainText(point[kindOf(type)?.totalProfitField ?? 'profit']),
  gridProfit: toPlainText(point.profit),
  balance: toPlainText(point.balance),
  transactions: toDecimalText(point.transaction),
  investment: point.investment ?? point.quote_investment ?? '0',
  quote_price: point.quote_price,
  price: point.price,
  extra_margin: point.extra_margin,
  // From here on, `null` stands for values that the response omits.
  balance_in_usdt: orNull(point.balance_in_usdt),
  total_profit_in_usdt: orNull(point.total_profit_in_usdt),
  base_amount: orNull(point.base_amount),
  delta_grid_profit_usdt: orNull(point.delta_grid_profit_usdt),
  // Only used together with `balance_in_usdt`. With `null`, the chart of the coins' shares (`holdingShares`) skips the point.
  quote_amount: point.balance_in_usdt === undefined ? null : orNull(point.quote_amount),
});

/** Number of days in a chart: 1, 7 or 30. */
const periodOf = (seconds: number[]) => {
  const length = ((seconds.at(-1) ?? 0) - (seconds[0] ?? 0)) * second;
  if (seconds.length < 2 || length <= day) return 1;
  return length >= 30 * day ? 30 : 7;
};

/**
 * Converts the server's history of a bot's balance and profit for the charts on its page. Despite its name, it sends no request.
 * The response is a list of points, or contains one.
 */
export const queryGridProBalanceSequenceHandle = (response: unknown, type: string) => {
  const points = toRecordList(Array.isArray(response) ? response : toRecordOrEmpty(response).results);
  // Points without a time can't be drawn.
  const sequence = points
    .map((point) => toPoint(point, type))
    .filter(({ time_block }) => !Number.isNaN(time_block));
  return {
    period_type: periodOf(sequence.map(({ time_block }) => time_block)),
    // Number of trades in all points, despite its name.
    previous_history_trx: points.reduce((sum, { transaction }) => sum + toNumberOrZero(transaction), 0),
    sequence,
  };
};
export type BalanceChart = ReturnType<typeof queryGridProBalanceSequenceHandle>;
