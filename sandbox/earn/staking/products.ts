import { Refusal } from '../../account/Refusal';
import { day, hour } from '../../core/spans';
import { cut, type Money, money, over, positive, sumOf, times } from '../../exchange/money';
import { noise } from '../../market/noise';

/** The lines of products, by their names on the wire. */
export type Line = 'staking' | 'fmFlexible' | 'fsArbitrageV2' | 'bitfinexFixedTrade';

export interface Product {
  id: string;
  line: Line;
  coin: string;
  name: string;
  about: string;
  /** What it brings a year, as a fraction. */
  rate: Money;
  /** By how much the rate goes up and down with the market. */
  swing?: number;
  /** What comes on top of the rate for some days at a time. */
  extra?: { rate: Money; days: number };
  lockDays: number;
  /** Money whose term is over comes back by itself. */
  isReturned?: boolean;
  /** How long money that is taken out is on its way. */
  wayOut?: number;
  /** Profit is issued for whole periods. */
  period: number;
  least: Money;
  /** What one user may have in it. */
  most: Money;
  /** What it takes from everybody together. */
  quota: Money;
  /** What taking money out costs, by the days since it came in. */
  fees: readonly { days: number; rate: Money }[];
  attributes: readonly string[];
  /** Whose part it is. Parts are found through it, not in lists. */
  group?: string;
  /** What a composite product is made of: money goes into its parts. */
  parts?: readonly string[];
}

type Draft = Pick<Product, 'id' | 'coin' | 'name' | 'about'> &
  Partial<Product> & { yearly: string; limits: [least: string, most: string, quota: string] };

const product = (line: Line, { yearly, limits: [least, most, quota], ...rest }: Draft): Product => ({
  line,
  rate: money(yearly),
  lockDays: 0,
  period: day,
  least: money(least),
  most: money(most),
  quota: money(quota),
  fees: [],
  attributes: [],
  ...rest,
});

const staked = (id: string, coin: string, lockDays: number, yearly: string, rest: Partial<Draft> = {}) =>
  product('staking', {
    id,
    coin,
    yearly,
    lockDays,
    name: lockDays ? `${coin} staking, ${lockDays} days` : `${coin} staking`,
    about: `Your ${coin} helps to run its network and is paid for it each day.`,
    limits: ['0.01', '100', '5000'],
    fees: lockDays ? [{ days: lockDays, rate: money('0.01') }] : [],
    ...rest,
  });

const flexible = (id: string, coin: string, yearly: string, limits: Draft['limits']) =>
  product('fmFlexible', {
    id,
    coin,
    yearly,
    limits,
    name: `${coin} savings`,
    about: `${coin} that earns each hour and is free at any time.`,
    period: hour,
  });

const fixed = (
  id: string,
  coin: string,
  lockDays: number,
  yearly: string,
  limits: Draft['limits'],
  rest: Partial<Draft> = {},
) =>
  product('bitfinexFixedTrade', {
    id,
    coin,
    yearly,
    limits,
    lockDays,
    name: `${coin} fixed deposit, ${lockDays} days`,
    about: 'Lent for a term against security. It comes back by itself, with its interest.',
    isReturned: true,
    wayOut: hour,
    fees: [{ days: lockDays, rate: money('0.005') }],
    ...rest,
  });

const leavingFees = [
  { days: 3, rate: money('0.003') },
  { days: 7, rate: money('0.001') },
];
const arbitrage = (id: string, base: string, yearly: string, rest: Partial<Draft> = {}) =>
  product('fsArbitrageV2', {
    id,
    coin: 'USDT',
    yearly,
    name: `${base}/USDT`,
    about: `Holds ${base} and sells as much of its future: prices cancel out, funding fees stay.`,
    period: 8 * hour,
    swing: 0.5,
    limits: ['50', '50000', '2000000'],
    fees: leavingFees,
    ...rest,
  });

type PartDraft = [id: string, base: string, yearly: string, most: string];

/** A composite product, and behind it its parts. */
const portfolio = (id: string, rest: Partial<Draft>, parts: readonly PartDraft[]) => [
  arbitrage(id, 'BTC', '0', {
    limits: ['20', '60000', '1500000'],
    parts: parts.map(([part]) => part),
    ...rest,
  }),
  ...parts.map(([part, base, yearly, most]) =>
    arbitrage(part, base, yearly, { limits: ['20', most, '500000'], group: id }),
  ),
];
/** Moves its money by itself. */
const isMoving = 'autoRebalancing';

export const products: readonly Product[] = [
  staked('101', 'ETH', 0, '0.031'),
  staked('102', 'ETH', 30, '0.042', { extra: { rate: money('0.02'), days: 10 } }),
  staked('103', 'ETH', 90, '0.055'),
  // All that it takes is taken.
  staked('104', 'SOL', 60, '0.072', { limits: ['0.1', '500', '0'] }),
  flexible('201', 'USDT', '0.052', ['10', '100000', '5000000']),
  flexible('202', 'USDC', '0.048', ['10', '100000', '5000000']),
  flexible('203', 'BTC', '0.009', ['0.0005', '5', '200']),
  flexible('204', 'ETH', '0.018', ['0.01', '80', '3000']),
  arbitrage('301', 'BTC', '0.125'),
  arbitrage('302', 'ETH', '0.148'),
  // Its funding fees fall below nothing now and then.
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
    // The better the rate, the smaller the market for it.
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
      attributes: [isMoving],
    },
    [
      ['322', 'BTC', '0.115', '20000'],
      ['323', 'ETH', '0.13', '20000'],
      ['324', 'XRP', '0.15', '20000'],
    ],
  ),
  fixed('401', 'USDT', 7, '0.06', ['100', '50000', '1000000']),
  fixed('402', 'USDT', 30, '0.075', ['100', '50000', '1000000'], {
    extra: { rate: money('0.02'), days: 10 },
  }),
  fixed('403', 'BTC', 30, '0.015', ['0.001', '2', '60']),
];

const known = new Map(products.map((entry) => [entry.id, entry]));
export const productOf = (id: unknown): Product => {
  const found = known.get(String(id));
  if (!found) throw new Refusal(40020300, 'unknown product');
  return found;
};
export const partsOf = ({ parts = [] }: Product): Product[] => parts.map(productOf);

/** When the period began in which a time lies. */
export const periodStart = ({ period }: Product, time: number) => time - (time % period);

/** What a product brings a year, as a fraction, in the period in which a time lies. */
export const rateAt = (entry: Product, time: number): Money => {
  const { id, rate, swing, period } = entry;
  if (entry.parts) {
    const weights = weightsAt(entry, time);
    return cut(
      partsOf(entry).reduce((sum, part, i) => sum + times(rateAt(part, time), weights[i] ?? 0n), 0n),
      6,
    );
  }
  if (!swing) return rate;
  const up = 1 + swing * noise(Number(id), Math.floor(time / period) / 6);
  return cut(times(rate, money(up.toFixed(6))), 6);
};

/** How a portfolio spreads its money in the period of a time: more where rates are better. */
export const weightsAt = (entry: Product, time: number): Money[] => {
  const rates = partsOf(entry).map((part) => positive(rateAt(part, time)));
  const sum = sumOf(rates, (rate) => rate);
  const weights = rates.map((rate) => (sum ? cut(over(rate, sum), 4) : 0n));
  // The best part takes what the cutting has left, so that the weights make a whole.
  const best = rates.findIndex((rate) => rate > 0n && rates.every((other) => other <= rate));
  return weights.map((weight, i) =>
    i === best ? money(1) - sumOf(weights, (each) => each) + weight : weight,
  );
};
/** Portfolios that move their money by themselves. */
export const movingPortfolios = products.filter(({ attributes }) => attributes.includes(isMoving));

/** The mean of the rates of the last days, whose periods are over. */
export const meanRate = (entry: Product, time: number, days: number): Money => {
  const count = Math.round((days * day) / entry.period);
  const last = periodStart(entry, time);
  const rates = Array.from({ length: count }, (_, i) => rateAt(entry, last - (i + 1) * entry.period));
  return cut(sumOf(rates, (rate) => rate) / BigInt(count), 6);
};

/** The extra rate runs for its days, pauses for two, and runs again. */
export const extraWindow = ({ extra }: Product, time: number) => {
  if (!extra) return undefined;
  const from = time - (time % ((extra.days + 2) * day));
  return { from, to: from + extra.days * day };
};
export const extraRateAt = (entry: Product, time: number): Money => {
  const window = extraWindow(entry, time);
  return entry.extra && window && time < window.to ? entry.extra.rate : 0n;
};

/** Others invest as well: until each week's end they take four fifths of the quota. */
export const takenByOthers = ({ quota }: Product, time: number): Money =>
  cut((quota * 4n * BigInt(Math.floor((time % (7 * day)) / hour))) / (5n * 168n), 4);

/** What money costs that leaves after so long. */
export const feeRateAfter = ({ fees }: Product, held: number): Money =>
  fees.find(({ days }) => held < days * day)?.rate ?? 0n;

/** What an amount earns in some time, also below what can be paid. Nobody pays for funding fees below nothing. */
export const interestOf = (amount: Money, rate: Money, duration: number): Money =>
  positive((times(amount, rate) * BigInt(duration)) / BigInt(365 * day));
