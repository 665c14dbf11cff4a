import { recordsKeyOf } from '@/bot/change/changeBot';
import type { BalanceChart } from '@/bot/detail/balanceChart';
import { profitOf } from '@/bot/detail/profits';
import { queryGridProBalanceSequence } from '@/bot/detail/records/recordRequests';
import { numberOf, toDecimalText } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';

interface Asked {
  orderType: string;
  orderId: string;
  /** Days. */
  period?: number;
  isPublished?: boolean;
}

/** How a bot has done. Who comes back within a minute finds the known answer. */
export const historyChart = ({ orderType, orderId, period, isPublished }: Asked): Question<BalanceChart> => ({
  key: [...recordsKeyOf(orderId), 'chart', orderType, period, isPublished],
  ask: () => queryGridProBalanceSequence(orderType, orderId, period, isPublished),
  freshFor: minute,
});

/** The same, of the bot that is shown now. */
export const useHistory = ({ isVisible, ...asked }: Asked & { isVisible: boolean }) =>
  useQuery({ ...historyChart(asked), enabled: isVisible });
export const useHistoryChartsData = (asked: Parameters<typeof useHistory>[0]): BalanceChart | undefined =>
  useHistory(asked).data;

export interface ChartPoint {
  /** Seconds. */
  time_block: number;
  /** What the bot has earned by then, in the earned coin. */
  profit: string;
  /** Empty while it isn't known. */
  balance: string;
  transactions: number;
  /** The profit as a part of what was invested. */
  balancePercent: number;
}

interface Subject {
  orderType: string;
  /** Milliseconds. */
  timestamp: number;
  totalCost?: Numeric;
  /** It counts in dollars, though its pair is quoted in another coin, which was worth so much at its start. */
  locked_order?: boolean;
  openQuotePrice?: Numeric;
}

const amountOf = (value: unknown) => new SafeDecimal(toDecimalText(value));
const ratioOf = (part: SafeDecimal, whole: SafeDecimal) => (whole.isZero() ? 0 : part.div(whole).toNumber());

/** A point of the curve: its balance, its profit, and of which investment that is a part. */
const figuresOf = (
  point: BalanceChart['sequence'][number],
  { orderType, locked_order, openQuotePrice }: Subject,
): Record<'balance' | 'profit' | 'invested', SafeDecimal> => {
  const [profit, balance] = [amountOf(point.profit), amountOf(point.balance)];
  // No bot trades without money: a 0 stands where that isn't told.
  const told = amountOf(point.investment);
  const isTold = told.greaterThan(0);
  if (profitOf(orderType).curve === 'worth')
    // What was taken out is missing in the balance.
    return { balance, profit, invested: isTold ? told : balance.minus(profit) };
  const invested = isTold ? told : new SafeDecimal(Number.NaN);
  if (!locked_order) return { balance: invested, profit, invested };
  const worth = balance.times(amountOf(point.quote_price));
  // Margin that was put in later is told only where there is any.
  const cost = invested.plus(numberOf(point.extra_margin)).times(orNaN(openQuotePrice));
  return { balance: worth, profit: worth.minus(cost), invested: cost };
};

/** The curve to draw; its one point is the start while there is no history. */
export const chartPoints = (
  chart: BalanceChart | undefined,
  subject: Subject,
): { isEmpty: boolean; period_type: number; sequence: ChartPoint[] } => {
  const { period_type = 1, sequence = [] } = chart ?? {};
  if (!sequence.length) {
    const [time_block, balance] = [
      Math.floor(subject.timestamp / 1000),
      subject.totalCost === undefined ? '' : new SafeDecimal(subject.totalCost).toFixed(),
    ];
    const start = { time_block, balance, profit: '0', transactions: 0, balancePercent: 0 };
    return { isEmpty: true, period_type, sequence: [start] };
  }
  return {
    isEmpty: false,
    period_type,
    sequence: sequence.map((point) => {
      const { balance, profit, invested } = figuresOf(point, subject);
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
