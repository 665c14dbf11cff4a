import {
  type AnnualizedInfo,
  DCMActivityType,
  type DualExtra,
  type DualProduct,
  type DualProductRecord,
  type RateSource,
} from '@/earn/dual/terms';
import { now } from '@/network/clock/now';
import { year } from '@/network/clock/spans';
import { daysBetween } from '@/network/date/days';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

let sharedNow: number | undefined;
/** One time for all rates that are worked out together: products that end alike bring alike. */
const commonNow = () => {
  if (sharedNow === undefined) {
    sharedNow = now();
    queueMicrotask(() => {
      sharedNow = undefined;
    });
  }
  return sharedNow;
};

/** "+12.30%": rates that stand below each other, or are compared, have as many decimals. */
export const ratePercent = (rate: Numeric) =>
  NumberCommonUtils.toPercent(new SafeDecimal(rate).times(100), true);

export const isUserFirstActivity = (extra?: DualExtra): boolean =>
  extra?.activity_type === DCMActivityType.user_first;

/** Whether an activity has lent the money. */
export const isLent = (extra?: DualExtra): boolean =>
  Boolean(extra?.activity_type) && !isUserFirstActivity(extra);

/** By what an activity multiplies a rate. */
const boostOf = (extra?: DualExtra): Numeric =>
  isUserFirstActivity(extra) ? (extra?.extra_profit_mul ?? 1) : 1;

/** What it brings a year, as a fraction, by the time that is left. */
export const calcRate = ({ base_profit, profit_cos_ratio, expire_time, extra }: RateSource): SafeDecimal => {
  const profit = new SafeDecimal(base_profit).times(profit_cos_ratio).times(boostOf(extra));
  return profit.times(year).div(expire_time - commonNow());
};
export const getAnnualizedInfo = (source: RateSource): AnnualizedInfo => {
  const rate = calcRate(source);
  return {
    annualizedValue: rate.toFixed(),
    annualizedRate: rate.toDecimalPlaces(5).toFixed(),
    annualized: NumberCommonUtils.toPercent(rate.times(100), true, true, 3),
  };
};

/** A product with its figures. What an activity adds is in the ratio that is shown. */
export const filterProduct = (product: DualProductRecord, isVip = false): DualProduct => {
  const { extra, base_profit, profit_cos_ratio } = product;
  const boosted = new SafeDecimal(profit_cos_ratio).times(boostOf(extra));
  return {
    ...product,
    ...getAnnualizedInfo(product),
    origin_profit_cos_ratio: profit_cos_ratio,
    profit_cos_ratio: boosted.toFixed(),
    profitRatio: boosted.times(base_profit).toFixed(),
    isVipProduct: isVip,
  };
};

/** A VIP product, and by how much it is better than what others get. */
export const dualCoinFMVipProductToVo = (product: DualProductRecord) => {
  const view = filterProduct(product, true);
  const normal = calcRate({ ...product, profit_cos_ratio: product.regular_profit_cos_ratio ?? '0' });
  const increase = normal.isZero()
    ? new SafeDecimal(0)
    : new SafeDecimal(view.annualizedValue).minus(normal).div(normal);
  return {
    ...view,
    isShowProfitIncrease: increase.greaterThan(0),
    normalAnnualizedValue: normal.toFixed(),
    profitIncrease: NumberCommonUtils.toPercent(increase.times(100).ceil(), false, true),
  };
};

/** Days until the end by the phone's calendar: 0 for what ends today, midnight included, and 1 for tomorrow. */
export const getRemainingDays = (expire_time: number): number =>
  Math.max(0, daysBetween(now(), expire_time - 1));
