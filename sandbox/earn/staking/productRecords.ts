// Creates the records of simulated earn products.

import { day, hour } from '../../core/spans';
import { divide, formatMoney, type Money, money } from '../../exchange/money';
import type { Earn } from './earn';
import {
  extraWindow,
  meanRate,
  partsOf,
  periodStart,
  type Product,
  productOf,
  rateAt,
  weightsAt,
} from './products';

/** Rates of savings and arbitrage products are percentages, those of staking and fixed deposits fractions. */
const percentOf = (rate: bigint) => formatMoney(rate * 100n);
const fundingFeesAYear = money(365 * 3);
/** Rate of a single funding payment for a yearly rate. */
export const fundingRateOf = (rate: Money) => formatMoney(divide(rate, fundingFeesAYear));
const fundingPercentOf = (rate: Money) => percentOf(divide(rate, fundingFeesAYear));

/** Arbitrage products earn funding payments, so their rates follow the market. */
const arbitrageRates = (product: Product, now: number) => {
  const lastDay = percentOf(meanRate(product, now, 1));
  const currentRate = rateAt(product, now);
  return {
    twenty_four_hour_apr: lastDay,
    product_funding_rate: {
      expected_apr: percentOf(currentRate),
      latest_rate: fundingPercentOf(currentRate),
    },
    public_lending_apr: {
      one_day_avg_apr: lastDay,
      seven_day_apr: percentOf(meanRate(product, now, 7)),
      thirty_day_apr: percentOf(meanRate(product, now, 30)),
    },
    // In percent: the share of the money that is invested, and the share of the profit that is kept as a reserve.
    aum_rate: '95',
    external_management_fee_rate: '10',
  };
};

const interestRates = (product: Product, now: number) => {
  // Flexible savings.
  if (product.line === 'fmFlexible') return { twenty_four_hour_apr: percentOf(product.rate) };
  // Some products have an additional rate for some days.
  const promotion = extraWindow(product, now);
  return {
    apr: formatMoney(product.rate),
    ...(product.extra &&
      promotion && {
        extra_apr: formatMoney(product.extra.rate),
        promoted_duration: { from_ts: promotion.from, to_ts: promotion.to },
      }),
  };
};

/** Record of a product. For a portfolio, it includes the signed-in user's share in each part. */
export const productToWire = (earn: Earn, product: Product, now: number, userId?: string): object => {
  const { id, coin, lockDays, period, fees, attributes, group } = product;
  const start = Math.ceil(now / hour) * hour;
  return {
    product_id: id,
    product_name: product.name,
    product_desc: product.about,
    coin,
    lock_days: lockDays,
    min_amount: formatMoney(product.minAmount),
    max_amount: formatMoney(product.maxAmount),
    // Investments earn from the next full hour, and are paid at the end of each period.
    profit_effective_time: start,
    // Seconds until the first payout, and between payouts.
    profit_info: {
      profit_effect_duration: (periodStart(product, start) + period - start) / 1000,
      profit_issue_duration: period / 1000,
    },
    ...(period === day && { settlement_time_of_day: '00:00' }),
    ...(lockDays > 0 && { estimated_end_time: now + lockDays * day }),
    // Fees for redeeming within this many days of the investment, such as "P30D".
    redeem_fees: fees.map(({ days, rate }) => ({
      before_invest_duration: `P${days}D`,
      rate: formatMoney(rate),
    })),
    attributes,
    ...(product.line === 'fsArbitrageV2' ? arbitrageRates(product, now) : interestRates(product, now)),
    ...(group && { parent_composite_group_id: group }),
    ...(product.parts && {
      composite_products: partsOf(product).map((part) => partToWire(earn, part, now, userId)),
    }),
  };
};

const partToWire = (earn: Earn, part: Product, now: number, userId?: string) => {
  const { staking } = earn;
  const quota = staking.quotaOf(userId, part);
  const unclaimed = userId ? staking.unclaimedOf(userId, part).all : 0n;
  return {
    ...productToWire(earn, part, now),
    product_quota: formatMoney(quota.product),
    ...(userId && {
      user_quota: formatMoney(quota.user),
      // Unclaimed profit counts as invested.
      invested_amount: formatMoney(staking.heldOf(userId, part) + unclaimed),
      unclaimed_profit: formatMoney(unclaimed),
    }),
  };
};

/** Current composition of a portfolio. */
export const compositionOf = (product: Product, now: number) => {
  const weights = weightsAt(product, now).map(formatMoney);
  return partsOf(product).map((part, i) => ({
    product_id: part.id,
    weight: weights[i],
    latest_funding_rate: fundingPercentOf(rateAt(part, now)),
  }));
};

/** Last rebalancing of a portfolio before a time. */
export const rebalancingOf = (product: Product, time: number) => {
  const start = periodStart(product, time);
  const [before, after] = [start - 1, start].map((weightTime) =>
    weightsAt(product, weightTime).map(formatMoney),
  );
  return {
    timestamp: start,
    records: partsOf(product).map(({ id, name, coin }, i) => ({
      product_id: id,
      product_name: name,
      coin,
      weight_before: before?.[i],
      weight_after: after?.[i],
      latest_funding_rate: fundingPercentOf(rateAt(productOf(id), start)),
    })),
  };
};

/** Past funding rates of a product as fractions, the latest first. */
export const pastRates = (product: Product, now: number, count: number) =>
  Array.from({ length: count }, (_, i) => {
    const time = periodStart(product, now) - i * product.period;
    // Rate of the period that ends at this time.
    return { time, rate: fundingRateOf(rateAt(product, time - 1)) };
  });
