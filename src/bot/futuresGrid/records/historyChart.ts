import { recordsKeyOf } from '@/bot/change/changeBot';
import type { BalanceChart } from '@/bot/detail/balanceChart';
import { profitRulesOf } from '@/bot/detail/profits';
import { queryGridProBalanceSequence } from '@/bot/detail/records/recordRequests';
import { toDecimalText, toNumberOrZero } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';

interface ChartQuery {
  orderType: string;
  orderId: string;
  /** Number of days. Undefined: since the start of the bot. */
  period?: number;
  /** Loads the chart of a published bot, which can belong to another user. */
  isPublished?: boolean;
  /** Money in the bot without its profit. The chart is loaded again when it changes, as the balance then jumps. */
  funds?: number;
}

/** Profit chart of a bot, cached for a minute. */
export const historyChart = ({
  orderType,
  orderId,
  period,
  isPublished,
  funds,
}: ChartQuery): ServerQuery<BalanceChart> => ({
  key: [...recordsKeyOf(orderId), 'chart', orderType, period, isPublished, funds],
  queryFn: () => queryGridProBalanceSequence(orderType, orderId, period, isPublished),
  staleTime: minute,
});

/** Requests the chart while a view is visible. */
export const useHistory = ({ isVisible, ...query }: ChartQuery & { isVisible: boolean }) =>
  useQuery({ ...historyChart(query), enabled: isVisible });
/** Like `useHistory`, but without the loading state. */
export const useHistoryChartsData = (query: Parameters<typeof useHistory>[0]): BalanceChart | undefined =>
  useHistory(query).data;

export interface ChartPoint {
  /** Seconds. */
  time_block: number;
  /** Total profit at that time. */
  profit: string;
  /** The bot's investment or its total value, depending on its type: see `valuesAt`. Empty if unknown. */
  balance: string;
  transactions: number;
  /** Profit as a fraction of the investment. 0 without an investment, `NaN` if it is unknown. */
  balancePercent: number;
}

interface ChartedBot {
  orderType: string;
  /** Start of the bot in milliseconds. */
  timestamp: number;
  totalCost?: Numeric;
  /** The funds of the grid are locked until a date, and its profit is counted in dollars. */
  locked_order?: boolean;
  /** Dollar price of the quote coin when the bot started. Only for locked grids. */
  openQuotePrice?: Numeric;
}

const amountOf = (value: unknown) => new SafeDecimal(toDecimalText(value));
const ratioOf = (part: SafeDecimal, total: SafeDecimal) => (total.isZero() ? 0 : part.div(total).toNumber());

/**
 * Values of a bot at one point of its chart. The chart has a line for the profit, and a second one, here called `balance`: the
 * investment for futures bots, and the total value for all others. The percentages are fractions of `invested`.
 */
const valuesAt = (
  point: BalanceChart['sequence'][number],
  { orderType, locked_order, openQuotePrice }: ChartedBot,
): Record<'balance' | 'profit' | 'invested', SafeDecimal> => {
  const [profit, totalValue] = [amountOf(point.profit), amountOf(point.balance)];
  // 0 means that the investment is unknown.
  const recordedInvestment = amountOf(point.investment);
  const isInvestmentKnown = recordedInvestment.greaterThan(0);
  if (profitRulesOf(orderType).chartBalance === 'value') {
    // Less precise than the recorded investment, as the value lacks withdrawn profit.
    const estimatedInvestment = totalValue.minus(profit);
    return {
      balance: totalValue,
      profit,
      invested: isInvestmentKnown ? recordedInvestment : estimatedInvestment,
    };
  }
  const invested = isInvestmentKnown ? recordedInvestment : new SafeDecimal(Number.NaN);
  if (!locked_order) return { balance: invested, profit, invested };
  // Unlike other futures grids, locked ones show their value, and all amounts in dollars.
  const dollarValue = totalValue.times(amountOf(point.quote_price));
  // Investment at the dollar price when the grid started. `extra_margin` is missing if no margin was added.
  const dollarInvestment = invested.plus(toNumberOrZero(point.extra_margin)).times(orNaN(openQuotePrice));
  return { balance: dollarValue, profit: dollarValue.minus(dollarInvestment), invested: dollarInvestment };
};

/** Points for drawing the chart. Without a history, a single point at the start. */
export const chartPoints = (
  chart: BalanceChart | undefined,
  bot: ChartedBot,
): {
  isEmpty: boolean;
  /** Number of days in the chart. */
  period_type: number;
  sequence: ChartPoint[];
} => {
  const { period_type = 1, sequence = [] } = chart ?? {};
  if (!sequence.length) {
    const cost = new SafeDecimal(orNaN(bot.totalCost));
    const start = {
      time_block: Math.floor(bot.timestamp / 1000),
      balance: cost.isNaN() ? '' : cost.toFixed(),
      profit: '0',
      transactions: 0,
      balancePercent: 0,
    };
    return { isEmpty: true, period_type, sequence: [start] };
  }
  return {
    isEmpty: false,
    period_type,
    sequence: sequence.map((point) => {
      const { balance, profit, invested } = valuesAt(point, bot);
      return {
        time_block: point.time_block,
        balance: balance.isNaN() ? '' : balance.toFixed(),
        profit: profit.toDecimalPlaces(8, SafeDecimal.ROUND_DOWN).toFixed(),
        transactions: Number(point.transactions),
        balancePercent: ratioOf(profit, invested),
      };
    }),
  };
};
