import type { FormatDateParams, FormatDateType, FormatExtendTextParams, PeriodType } from 'klinecharts';
import { getTimeSpan } from '@/market/chart/klineInterval';
import { DateUtils } from '@/network/date/DateUtils';
import type { DateFormat } from '@/network/date/formats';
import { fromUtcDay } from '@/network/date/zoneDays';
import { localNumber } from '@/network/number/localNumber';
import { withSubscriptZeros } from '@/network/number/withSubscriptZeros';
import type { KlineSetup } from './chartMessages';

/** The servers' name of a month. */
const month = '30d';

const periodTypes: Record<string, PeriodType> = { s: 'second', m: 'minute', h: 'hour', d: 'day' };

/** The chart library's name for an interval's code. */
export const periodOf = (interval: string) => {
  const span = parseInt(interval, 10);
  if (interval === '7d') return { type: 'week' as const, span: 1 };
  if (interval === month) return { type: 'month' as const, span: 1 };
  return { type: periodTypes[interval.at(-1) ?? ''] ?? 'minute', span };
};

const dateFormatOf = (interval: string, type: FormatDateType): DateFormat => {
  if (interval === month) return 'YEAR_MONTH';
  if (interval.endsWith('d')) return 'YEAR_DAY';
  if (interval.endsWith('s')) return 'HOUR_SECOND';
  return type === 'xAxis' ? 'MONTH_MINUTE' : 'YEAR_MINUTE';
};

/** Candles of a day and longer begin with a day of the servers: west of London, its midnight would name the day before. */
const writtenTime = (interval: string, time: number) => (interval.endsWith('d') ? fromUtcDay(time) : time);

const pad = (count: number) => String(count).padStart(2, '0');

/** How long a candle stays open: "04:59", or with hours before it. */
const timeLeft = (start: number, interval: string, time: number): string => {
  const date = new Date(start);
  const end =
    interval === month
      ? Date.UTC(date.getUTCFullYear(), date.getUTCMonth() + 1)
      : start + getTimeSpan({ rest: interval, ws: interval });
  const seconds = Math.max(0, Math.ceil((end - time) / 1000));
  const hours = Math.floor(seconds / 3600);
  const clock = `${pad(Math.floor(seconds / 60) % 60)}:${pad(seconds % 60)}`;
  return hours ? `${pad(hours)}:${clock}` : clock;
};

/** Four digits, so that all values of an indicator fit in one line. */
const shortNumber = new Intl.NumberFormat('en', { notation: 'compact', maximumSignificantDigits: 4 });

/** The chart fills prices up with zeros, also where nobody told how many decimals they have. */
const withoutZeros = (price: string) => (price.includes('.') ? price.replace(/\.?0+$/, '') : price);

/** How the chart writes times and numbers. */
export const chartTexts = ({ precision, interval, locale, dateStyle, clockLead }: KlineSetup) => ({
  formatter: {
    formatDate: ({ timestamp, type }: FormatDateParams) =>
      DateUtils.dateFormatter(writtenTime(interval, timestamp), dateFormatOf(interval, type), dateStyle),
    formatBigNumber: (value: string | number) =>
      Math.abs(Number(value)) < 1000 ? String(value) : shortNumber.format(Number(value)),
    formatExtendText: ({ data }: FormatExtendTextParams) =>
      timeLeft(data.timestamp, interval, Date.now() - clockLead),
  },
  thousandsSeparator: {
    format: (value: string | number) => {
      const text = String(value);
      return withSubscriptZeros(localNumber(precision === undefined ? withoutZeros(text) : text, locale));
    },
  },
  decimalFold: { format: String },
});
