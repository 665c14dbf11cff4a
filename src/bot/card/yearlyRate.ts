import Decimal from 'decimal.js';
import { localeData } from '@/base/texts/localeData';
import { now } from '@/network/clock/now';
import { day, year } from '@/network/clock/spans';
import { formatNumber } from '@/network/number/formatNumber';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Higher rates are displayed as "99,999%+". */
const maxDisplayedPercent = 99_999;

/** Less precise than `SafeDecimal`, whose powers are too slow for a list of cards. */
const FastDecimal = Decimal.clone({ precision: 20 });

/** Times are in milliseconds. For bots, see `runningPeriodOf`. */
export interface RunningPeriod {
  isRunning: boolean;
  startTime: number;
  /** Undefined while running. */
  endTime?: number;
}

export interface BotReturn extends RunningPeriod {
  /** Total return: 12.5 means 12.5 %. */
  percent: number;
}

/** Milliseconds for which a bot has run until now, or until it was closed. */
export const runningTimeOf = ({ isRunning, startTime, endTime = 0 }: RunningPeriod): number => {
  // Closed bots without a valid closing time count as running.
  const end = isRunning || endTime <= startTime ? now() : endTime;
  // The clocks of device and server differ slightly, so a new bot can seem to start in the future.
  return end < startTime ? 0 : end - startTime;
};

/** Extrapolates a return to a year, in percent. Losses below 100 % are compounded, so that they stay below it. */
export const yearlyRate = (botReturn: BotReturn): number => {
  const { percent } = botReturn;
  const runningTime = runningTimeOf(botReturn);
  // Gains are extrapolated linearly, and so are losses of 100 % or more, which can't be compounded.
  if (percent > 0 || percent <= -100) return (percent / runningTime) * year;
  const days = runningTime <= 0 ? 1 : runningTime / day;
  return new FastDecimal(percent)
    .div(100)
    .plus(1)
    .pow(365 / days)
    .minus(1)
    .times(100)
    .toNumber();
};

const rateText = (rate: number): string => {
  const { locale } = localeData.read();
  if (rate > maxDisplayedPercent)
    return `${formatNumber(maxDisplayedPercent / 100, locale, { style: 'percent' })}+`;
  return formatNumber(rate / 100, locale, { style: 'percent', precision: 2, rounding: 'half_up' });
};

/** Formats the yearly rate. A loss is limited to 100 %, or to the total loss so far if that is even larger. */
export const calculateAnnualized = (botReturn: BotReturn): string =>
  rateText(Math.max(yearlyRate(botReturn), Math.min(-100, botReturn.percent)));

/**
 * Like `calculateAnnualized`, for leveraged bots: they can lose the investment (`totalCost`) and the margin that was added to it,
 * so the loss is limited to both. Without a known investment, it isn't limited.
 */
export const annualizedHandle = (
  botReturn: BotReturn,
  costs: { totalCost: number; extraMargin: number },
): string => {
  const rate = yearlyRate(botReturn);
  if (rate >= 0 || !costs.totalCost) return rateText(rate);
  const maxLoss = new SafeDecimal(costs.extraMargin)
    .plus(costs.totalCost)
    .div(costs.totalCost)
    .times(-100)
    .toDecimalPlaces(2, SafeDecimal.ROUND_FLOOR)
    .toNumber();
  return rateText(Math.max(maxLoss, rate));
};
