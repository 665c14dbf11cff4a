import type { FormatDateParams, FormatExtendTextParams, PeriodType } from 'klinecharts';
import { second } from '@/network/clock/spans';
import { shortCountdown } from '@/network/date/countdownText';
import { DateUtils } from '@/network/date/DateUtils';
import { localNumber } from '@/network/number/localNumber';
import { withSubscriptZeros } from '@/network/number/withSubscriptZeros';
import { candleEndOf, candleTimeOf, month } from './candleTime';
import type { KlineSetup } from './chartMessages';

const periodTypes: Record<string, PeriodType> = { s: 'second', m: 'minute', h: 'hour', d: 'day' };

/** Converts a server code such as "15m" into a period of the chart library. */
export const periodOf = (interval: string) => {
  const span = parseInt(interval, 10);
  if (interval === '7d') return { type: 'week' as const, span: 1 };
  if (interval === month) return { type: 'month' as const, span: 1 };
  return { type: periodTypes[interval.at(-1) ?? ''] ?? 'minute', span };
};

/** Time until a candle closes, such as "04:59". */
const timeLeft = (start: number, interval: string, time: number): string =>
  shortCountdown(Math.ceil((candleEndOf(start, interval) - time) / second) * second);

/** Four digits, so that all values of an indicator fit into one line. */
const shortNumber = new Intl.NumberFormat('en', { notation: 'compact', maximumSignificantDigits: 4 });

/** Removes the zeros that the chart library adds if the number of decimals is unknown. */
const withoutZeros = (price: string) => (price.includes('.') ? price.replace(/\.?0+$/, '') : price);

/** Functions with which the chart library formats times and numbers. */
export const chartFormatters = ({ precision, interval, locale, dateStyle, clockLead }: KlineSetup) => ({
  formatter: {
    // `candleTimeOf` returns the time and its date format, a shorter one for the time axis.
    formatDate: ({ timestamp, type }: FormatDateParams) =>
      DateUtils.dateFormatter(...candleTimeOf(timestamp, interval, type === 'xAxis'), dateStyle),
    formatBigNumber: (value: string | number) =>
      Math.abs(Number(value)) < 1000 ? String(value) : shortNumber.format(Number(value)),
    // The countdown below the latest price.
    formatExtendText: ({ data }: FormatExtendTextParams) =>
      // Subtracts the lead of the device's clock, as candles use the servers' time.
      timeLeft(data.timestamp, interval, Date.now() - clockLead),
  },
  thousandsSeparator: {
    format: (value: string | number) => {
      const text = String(value);
      return withSubscriptZeros(localNumber(precision === undefined ? withoutZeros(text) : text, locale));
    },
  },
  // Disables the library's own shortening of zeros.
  decimalFold: { format: String },
});
