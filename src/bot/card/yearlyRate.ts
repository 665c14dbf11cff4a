import Decimal from 'decimal.js';
import { localeData } from '@/base/texts/localeData';
import { now } from '@/network/clock/now';
import { day, year } from '@/network/clock/spans';
import { formatNumber } from '@/network/number/formatNumber';
import { SafeDecimal } from '@/network/number/SafeDecimal';

const maxShown = 99_999;

/** A power in all digits of money takes too long for a list of cards. */
const Quick = Decimal.clone({ precision: 20 });

export interface Earned {
  isRunning: boolean;
  /** 12.5 is 12.5 %. */
  percent: number;
  createTime: number;
  /** Of a bot that has ended. */
  closeTime?: number;
  /** When it began to trade, where it waited for a price. */
  triggerTime?: number;
}

export const lifeOf = ({ isRunning, createTime, closeTime = 0, triggerTime }: Earned): number => {
  const start = triggerTime || createTime;
  const end = isRunning || closeTime <= start ? now() : closeTime;
  return end - start;
};

/** What a profit comes to in a year, in percent. A loss is compounded: nobody loses more than there is. */
export const yearlyRate = (earned: Earned): number => {
  const { percent } = earned;
  const life = lifeOf(earned);
  if (percent > 0 || percent <= -100) return (percent / life) * year;
  const days = life <= 0 ? 1 : life / day;
  return new Quick(percent)
    .div(100)
    .plus(1)
    .pow(365 / days)
    .minus(1)
    .times(100)
    .toNumber();
};

const rateText = (rate: number): string => {
  const { locale } = localeData.read();
  if (rate > maxShown) return `${formatNumber(maxShown / 100, locale, { style: 'percent' })}+`;
  return formatNumber(rate / 100, locale, { style: 'percent', precision: 2, rounding: 'half_up' });
};

/** What has been lost is lost once, however soon. */
export const calculateAnnualized = (earned: Earned): string =>
  rateText(Math.max(yearlyRate(earned), Math.min(-100, earned.percent)));

/** The same for a bot with leverage, which can lose its margin and no more. */
export const annualizedHandle = (
  earned: Earned,
  paid: { totalCost: number; extraMargin: number },
): string => {
  const rate = yearlyRate(earned);
  if (rate >= 0 || !paid.totalCost) return rateText(rate);
  const most = new SafeDecimal(paid.extraMargin)
    .plus(paid.totalCost)
    .div(paid.totalCost)
    .times(-100)
    .toDecimalPlaces(2, SafeDecimal.ROUND_FLOOR)
    .toNumber();
  return rateText(Math.max(most, rate));
};
