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
  /** Total value of the bot. For most futures bots only the investment, see `valuesAt`. Empty if unknown. */
  balance: string;
  transactions: number;
  /** Despite its name, the profit as a fraction of the investment. 0 without an investment, `NaN` if it is unknown. */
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

type ServerPoint = BalanceChart['sequence'][number];
type PointValues = Record<'profit' | 'investment' | 'balance', SafeDecimal>;

const amountOf = (value: unknown) => new SafeDecimal(toDecimalText(value));
const ratioOf = (part: SafeDecimal, total: SafeDecimal) => (total.isZero() ? 0 : part.div(total).toNumber());

/** `NaN` if the investment is unknown, for which the server sends 0. */
const recordedInvestmentOf = (point: ServerPoint): SafeDecimal => {
  const investment = amountOf(point.investment);
  return investment.greaterThan(0) ? investment : new SafeDecimal(Number.NaN);
};

/** For charts that show the total value of the bot. */
const totalValuesAt = (point: ServerPoint): PointValues => {
  const [profit, balance] = [amountOf(point.profit), amountOf(point.balance)];
  const recordedInvestment = recordedInvestmentOf(point);
  // Less precise than the recorded investment, as the balance lacks withdrawn profit.
  const estimatedInvestment = balance.minus(profit);
  const investment = recordedInvestment.isNaN() ? estimatedInvestment : recordedInvestment;
  return { profit, balance, investment };
};

/** For futures grids with locked funds, in dollars. The profit includes price changes of the quote coin. */
const lockedGridValuesAt = (
  point: ServerPoint,
  openQuotePrice: ChartedBot['openQuotePrice'],
): PointValues => {
  const balance = amountOf(point.balance).times(amountOf(point.quote_price));
  // `extra_margin` is missing if no margin was added.
  const investmentInQuote = recordedInvestmentOf(point).plus(toNumberOrZero(point.extra_margin));
  const investment = investmentInQuote.times(orNaN(openQuotePrice));
  return { profit: balance.minus(investment), balance, investment };
};

const valuesAt = (point: ServerPoint, bot: ChartedBot): PointValues => {
  if (profitRulesOf(bot.orderType).chartBalance === 'value') return totalValuesAt(point);
  if (bot.locked_order) return lockedGridValuesAt(point, bot.openQuotePrice);
  // The charts of other futures bots show the investment as the balance.
  const investment = recordedInvestmentOf(point);
  return { profit: amountOf(point.profit), balance: investment, investment };
};

const toChartPoint = (point: ServerPoint, bot: ChartedBot): ChartPoint => {
  const { profit, balance, investment } = valuesAt(point, bot);
  return {
    time_block: point.time_block,
    balance: balance.isNaN() ? '' : balance.toFixed(),
    profit: profit.toDecimalPlaces(8, SafeDecimal.ROUND_DOWN).toFixed(),
    transactions: Number(point.transactions),
    balancePercent: ratioOf(profit, investment),
  };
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
    sequence: sequence.map((point) => toChartPoint(point, bot)),
  };
};
