// Lists the simulated earn products.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { day, hour } from '../../core/spans';
import { divide, type Money, money, multiply, roundDown, sumOf, zeroIfNegative } from '../../exchange/money';
import { noise } from '../../market/noise';

/** Product lines, by their names in requests: staking, savings, arbitrage and fixed deposits. */
export type Line = 'staking' | 'fmFlexible' | 'fsArbitrageV2' | 'bitfinexFixedTrade';

export interface Product {
  /** Must be a number: it is the seed of the yield's variation (`swing`). */
  id: string;
  line: Line;
  coin: string;
  name: string;
  about: string;
  /** Yearly yield as a fraction. */
  rate: Money;
  /** Relative variation of the yield over time: 0.5 is up to 50% more or less. */
  swing?: number;
  /** Additional yield, which is offered for this number of days at a time. */
  extra?: { rate: Money; days: number };
  /** Term in days; 0 if there is none. */
  lockDays: number;
  /** Redeemed automatically at the end of its term. */
  isReturned?: boolean;
  /** Milliseconds until money that is redeemed before the end of the term is available. Undefined: at once. */
  payoutDelay?: number;
  /** Milliseconds between profit payments. */
  period: number;
  minAmount: Money;
  /** Maximum investment of a user. */
  maxAmount: Money;
  /** Maximum investment of all users together. */
  quota: Money;
  /** Redemption fee rates. The first one whose `days` since the investment are not over applies. */
  fees: readonly { days: number; rate: Money }[];
  /** Special kinds, such as "vip" for products that the app offers to VIPs only. */
  attributes: readonly string[];
  /** Id of the portfolio that this is a part of. Parts are not listed on their own. */
  group?: string;
  /** Ids of a portfolio's parts. Money is invested in these. */
  parts?: readonly string[];
}

type Draft = Pick<Product, 'id' | 'coin' | 'name' | 'about'> &
  Partial<Product> & { yearly: string; limits: [min: string, max: string, quota: string] };

const createProduct = (line: Line, { yearly, limits: [min, max, quota], ...details }: Draft): Product => ({
  line,
  rate: money(yearly),
  lockDays: 0,
  period: day,
  minAmount: money(min),
  maxAmount: money(max),
  quota: money(quota),
  fees: [],
  attributes: [],
  ...details,
});

const stakingProduct = (
  id: string,
  coin: string,
  lockDays: number,
  yearly: string,
  details: Partial<Draft> = {},
) =>
  createProduct('staking', {
    id,
    coin,
    yearly,
    lockDays,
    name: lockDays ? `${coin} staking, ${lockDays} days` : `${coin} staking`,
    about: `Your ${coin} helps to run its network and is paid for it each day.`,
    limits: ['0.01', '100', '5000'],
    fees: lockDays ? [{ days: lockDays, rate: money('0.01') }] : [],
    ...details,
  });

const savingsProduct = (id: string, coin: string, yearly: string, limits: Draft['limits']) =>
  createProduct('fmFlexible', {
    id,
    coin,
    yearly,
    limits,
    name: `${coin} savings`,
    about: `${coin} that earns each hour and is free at any time.`,
    period: hour,
  });

const fixedDeposit = (
  id: string,
  coin: string,
  lockDays: number,
  yearly: string,
  limits: Draft['limits'],
  details: Partial<Draft> = {},
) =>
  createProduct('bitfinexFixedTrade', {
    id,
    coin,
    yearly,
    limits,
    lockDays,
    name: `${coin} fixed deposit, ${lockDays} days`,
    about: 'Lent for a term against security. It comes back by itself, with its interest.',
    isReturned: true,
    payoutDelay: hour,
    fees: [{ days: lockDays, rate: money('0.005') }],
    ...details,
  });

const redemptionFees = [
  { days: 3, rate: money('0.003') },
  { days: 7, rate: money('0.001') },
];
const arbitrage = (id: string, base: string, yearly: string, details: Partial<Draft> = {}) =>
  createProduct('fsArbitrageV2', {
    id,
    coin: 'USDT',
    yearly,
    name: `${base}/USDT`,
    about: `Holds ${base} and sells as much of its future: prices cancel out, funding fees stay.`,
    period: 8 * hour,
    swing: 0.5,
    limits: ['50', '50000', '2000000'],
    fees: redemptionFees,
    ...details,
  });

type PartDraft = [id: string, base: string, yearly: string, max: string];

/**
 * Creates a portfolio, followed by its parts. Its yield is calculated from those of the parts, so its own is 0. `details` must
 * contain `name` and `about`, as the default texts describe a BTC product.
 */
const portfolio = (id: string, details: Partial<Draft>, parts: readonly PartDraft[]) => [
  arbitrage(id, 'BTC', '0', {
    limits: ['20', '60000', '1500000'],
    parts: parts.map(([part]) => part),
    ...details,
  }),
  ...parts.map(([part, base, yearly, max]) =>
    arbitrage(part, base, yearly, { limits: ['20', max, '500000'], group: id }),
  ),
];
/** Attribute of portfolios that are rebalanced automatically. */
const autoRebalancing = 'autoRebalancing';

export const products: readonly Product[] = [
  stakingProduct('101', 'ETH', 0, '0.031'),
  stakingProduct('102', 'ETH', 30, '0.042', { extra: { rate: money('0.02'), days: 10 } }),
  stakingProduct('103', 'ETH', 90, '0.055'),
  // Sold out.
  stakingProduct('104', 'SOL', 60, '0.072', { limits: ['0.1', '500', '0'] }),
  savingsProduct('201', 'USDT', '0.052', ['10', '100000', '5000000']),
  savingsProduct('202', 'USDC', '0.048', ['10', '100000', '5000000']),
  savingsProduct('203', 'BTC', '0.009', ['0.0005', '5', '200']),
  savingsProduct('204', 'ETH', '0.018', ['0.01', '80', '3000']),
  arbitrage('301', 'BTC', '0.125'),
  arbitrage('302', 'ETH', '0.148'),
  // Its funding rate is negative at times.
  arbitrage('303', 'XRP', '0.03', { swing: 3 }),
  arbitrage('304', 'BTC', '0.2', {
    name: 'First steps',
    limits: ['10', '500', '100000'],
    attributes: ['newUser'],
  }),
  arbitrage('305', 'SOL', '0.21', { name: 'SOL/USDT VIP', attributes: ['vip'] }),
  ...portfolio(
    '311',
    {
      name: 'Own mix',
      about: 'You say how your money is spread over several coins, and change it as you like.',
    },
    // Products with a higher yield have lower limits.
    [
      ['312', 'BTC', '0.11', '20000'],
      ['313', 'ETH', '0.135', '5000'],
      ['314', 'SOL', '0.18', '1000'],
    ],
  ),
  ...portfolio(
    '321',
    {
      name: 'Smart portfolio',
      about: 'Spreads your money over several coins and moves it to where funding fees are best.',
      attributes: [autoRebalancing],
    },
    [
      ['322', 'BTC', '0.115', '20000'],
      ['323', 'ETH', '0.13', '20000'],
      ['324', 'XRP', '0.15', '20000'],
    ],
  ),
  fixedDeposit('401', 'USDT', 7, '0.06', ['100', '50000', '1000000']),
  fixedDeposit('402', 'USDT', 30, '0.075', ['100', '50000', '1000000'], {
    extra: { rate: money('0.02'), days: 10 },
  }),
  fixedDeposit('403', 'BTC', 30, '0.015', ['0.001', '2', '60']),
];

const productsById = new Map(products.map((entry) => [entry.id, entry]));
export const productOf = (id: unknown): Product => {
  const product = productsById.get(String(id));
  if (!product) throw new RejectedRequestError(40020300, 'unknown product');
  return product;
};
export const partsOf = ({ parts = [] }: Product): Product[] => parts.map(productOf);

/** Start of the payment period that contains a time. */
export const periodStart = ({ period }: Product, time: number) => time - (time % period);

/** Yearly yield as a fraction, in the period that contains a time. Excludes the additional yield: see `extraRateAt`. */
export const rateAt = (entry: Product, time: number): Money => {
  const { id, rate, swing, period } = entry;
  if (entry.parts) {
    const weights = weightsAt(entry, time);
    return roundDown(
      partsOf(entry).reduce((sum, part, i) => sum + multiply(rateAt(part, time), weights[i] ?? 0n), 0n),
      6,
    );
  }
  if (!swing) return rate;
  // Changes gradually from one random value to the next, within six periods.
  const factor = 1 + swing * noise(Number(id), Math.floor(time / period) / 6);
  return roundDown(multiply(rate, money(factor.toFixed(6))), 6);
};

/** Weights of a portfolio's parts in the period that contains a time. Parts with a higher yield have a higher weight. */
export const weightsAt = (entry: Product, time: number): Money[] => {
  const rates = partsOf(entry).map((part) => zeroIfNegative(rateAt(part, time)));
  const sum = sumOf(rates, (rate) => rate);
  const weights = rates.map((rate) => (sum ? roundDown(divide(rate, sum), 4) : 0n));
  // The best part gets the rounding difference, so that the weights add up to 1.
  const best = rates.findIndex((rate) => rate > 0n && rates.every((other) => other <= rate));
  return weights.map((weight, i) =>
    i === best ? money(1) - sumOf(weights, (value) => value) + weight : weight,
  );
};
/** Portfolios that are rebalanced automatically. */
export const movingPortfolios = products.filter(({ attributes }) => attributes.includes(autoRebalancing));

/** Average yield of the last days. */
export const meanRate = (entry: Product, time: number, days: number): Money => {
  const count = Math.round((days * day) / entry.period);
  const periodEnd = periodStart(entry, time);
  const rates = Array.from({ length: count }, (_, i) => rateAt(entry, periodEnd - (i + 1) * entry.period));
  return roundDown(sumOf(rates, (rate) => rate) / BigInt(count), 6);
};

/** Period of the additional yield. It is followed by a break of two days. */
export const extraWindow = ({ extra }: Product, time: number) => {
  if (!extra) return undefined;
  const from = time - (time % ((extra.days + 2) * day));
  return { from, to: from + extra.days * day };
};
export const extraRateAt = (entry: Product, time: number): Money => {
  const window = extraWindow(entry, time);
  return entry.extra && window && time < window.to ? entry.extra.rate : 0n;
};

/** Simulated investments of other users, which use up to 80% of the quota by the end of each week. */
export const investedByOthers = ({ quota }: Product, time: number): Money =>
  roundDown((quota * 4n * BigInt(Math.floor((time % (7 * day)) / hour))) / (5n * 168n), 4);

/** Redemption fee rate after a holding period in milliseconds. */
export const feeRateAfter = ({ fees }: Product, holdingPeriod: number): Money =>
  fees.find(({ days }) => holdingPeriod < days * day)?.rate ?? 0n;

/** Interest for a period, with full precision. Negative rates count as 0. */
export const interestOf = (amount: Money, rate: Money, duration: number): Money =>
  zeroIfNegative((multiply(amount, rate) * BigInt(duration)) / BigInt(365 * day));
