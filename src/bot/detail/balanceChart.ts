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

const toPlainText = (value: unknown) => new SafeDecimal(toDecimalText(value)).toFixed();

const toPoint = (point: Data, type: string) => ({
  // In seconds.
  time_block: Math.floor(toTimestamp(point.timestamp) / 1000),

  // Decimal texts, "NaN" if the server omits the value.
  /** Total profit. For types without it, the realized profit, like `gridProfit`. */
  profit: toPlainText(point[kindOf(type)?.totalProfitField ?? 'profit']),
  gridProfit: toPlainText(point.profit),
  balance: toPlainText(point.balance),
  transactions: toDecimalText(point.transaction),

  // Values as the server has sent them. An unknown investment is 0.
  investment: point.investment ?? point.quote_investment ?? '0',
  quote_price: point.quote_price,
  price: point.price,
  extra_margin: point.extra_margin,

  // Values that only some bots have. The others have `null`: the chart of the coins' amounts, for example, then skips the point.
  balance_in_usdt: point.balance_in_usdt ?? null,
  total_profit_in_usdt: point.total_profit_in_usdt ?? null,
  base_amount: point.base_amount ?? null,
  delta_grid_profit_usdt: point.delta_grid_profit_usdt ?? null,
  // Only used together with `balance_in_usdt`.
  quote_amount: point.balance_in_usdt === undefined ? null : (point.quote_amount ?? null),
});

/** Number of days in a chart: 1, 7 or 30. */
const periodOf = (seconds: number[]) => {
  const length = ((seconds.at(-1) ?? 0) - (seconds[0] ?? 0)) * second;
  if (seconds.length < 2 || length <= day) return 1;
  return length >= 30 * day ? 30 : 7;
};

/**
 * Converts the response of `queryGridProBalanceSequence`, the history of a bot's balance and profit, for the charts on its page.
 * The response is a list of points, or contains one.
 */
export const queryGridProBalanceSequenceHandle = (response: unknown, type: string) => {
  const points = toRecordList(Array.isArray(response) ? response : toRecordOrEmpty(response).results);
  // Points without a time can't be drawn.
  const sequence = points
    .map((point) => toPoint(point, type))
    .filter(({ time_block }) => !Number.isNaN(time_block));
  const tradeCount = points.reduce((sum, { transaction }) => sum + toNumberOrZero(transaction), 0);
  return {
    period_type: periodOf(sequence.map(({ time_block }) => time_block)),
    previous_history_trx: tradeCount,
    sequence,
  };
};
export type BalanceChart = ReturnType<typeof queryGridProBalanceSequenceHandle>;
