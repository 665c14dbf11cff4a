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

// Rates of dual investments. The server sends the yield of the whole term as two factors, `base_profit` and `profit_cos_ratio`. An
// activity for the user's first investment multiplies it by a third one, the boost. The app displays the yield per year.

let sharedNow: number | undefined;
/** Returns the same time within one task, so that products with the same end get the same rate. */
const commonNow = () => {
  if (sharedNow === undefined) {
    sharedNow = now();
    queueMicrotask(() => {
      sharedNow = undefined;
    });
  }
  return sharedNow;
};

/** Formats a rate as "+12.30%", always with two decimals, as rates are compared with each other. */
export const ratePercent = (rate: Numeric) =>
  NumberCommonUtils.toPercent(new SafeDecimal(rate).times(100), true);

export const isUserFirstActivity = (extra?: DualExtra): boolean =>
  extra?.activity_type === DCMActivityType.user_first;

/** Whether an order is made with trial money. That is the case for all activities except the boost for a first investment. */
export const hasTrialMoney = (extra?: DualExtra): boolean =>
  Boolean(extra?.activity_type) && !isUserFirstActivity(extra);

/** Factor by which a first-investment activity raises the rate. */
const boostOf = (extra?: DualExtra): Numeric =>
  isUserFirstActivity(extra) ? (extra?.extra_profit_mul ?? 1) : 1;

/** Yearly rate as a fraction, calculated for the remaining time. */
export const calcRate = ({ base_profit, profit_cos_ratio, expire_time, extra }: RateSource): SafeDecimal => {
  const yieldOfTerm = new SafeDecimal(base_profit).times(profit_cos_ratio).times(boostOf(extra));
  return yieldOfTerm.times(year).div(expire_time - commonNow());
};
export const getAnnualizedInfo = (source: RateSource): AnnualizedInfo => {
  const rate = calcRate(source);
  return {
    annualizedValue: rate.toFixed(),
    annualizedRate: rate.toDecimalPlaces(5).toFixed(),
    // With a sign and at most 3 decimals: "+12.3%".
    annualized: NumberCommonUtils.toPercent(rate.times(100), true, true, 3),
  };
};

/** Adds the calculated rates to a product from the server. Don't call it with its own result: that would apply the boost twice. */
export const filterProduct = (product: DualProductRecord, isVip = false): DualProduct => {
  const { extra, base_profit, profit_cos_ratio } = product;
  const boosted = new SafeDecimal(profit_cos_ratio).times(boostOf(extra));
  return {
    ...product,
    ...getAnnualizedInfo(product),
    origin_profit_cos_ratio: profit_cos_ratio,
    // Unlike the server's value, this one includes the boost.
    profit_cos_ratio: boosted.toFixed(),
    profitRatio: boosted.times(base_profit).toFixed(),
    isVipProduct: isVip,
  };
};

/** Like `filterProduct`, for products with a higher rate for VIP users. Also adds by how much it exceeds the regular rate. */
export const dualCoinFMVipProductToVo = (product: DualProductRecord) => {
  const view = filterProduct(product, true);
  const regularRate = calcRate({ ...product, profit_cos_ratio: product.regular_profit_cos_ratio ?? '0' });
  const increase = regularRate.isZero()
    ? new SafeDecimal(0)
    : new SafeDecimal(view.annualizedValue).minus(regularRate).div(regularRate);
  return {
    ...view,
    isShowProfitIncrease: increase.greaterThan(0),
    normalAnnualizedValue: regularRate.toFixed(),
    // A whole number, without a plus sign.
    profitIncrease: NumberCommonUtils.toPercent(increase.times(100).ceil(), false, true),
  };
};

/** Calendar days until the end: 0 for products that end today or at midnight, 1 for tomorrow. */
export const getRemainingDays = (expire_time: number): number =>
  Math.max(0, daysBetween(now(), expire_time - 1));
