import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { type FSAIncome, isFunding } from './incomes';

// Funding payments of an arbitrage: the next one, and times without any. All times are in seconds.

/** Funding is paid at 00:00, 08:00 and 16:00 UTC. */
const fundingPeriod = 28_800;
/** Seconds by which a payment can be early or late. */
const tolerance = 3000;

/** Time of the next payment. If funding is due right now, returns that time. */
export const nextFundingTime = (seconds: number): number =>
  Math.ceil(seconds / fundingPeriod) * fundingPeriod;

interface ExpectedFunding {
  /** Price of the perpetual. */
  price: Numeric;
  /** Size of the short position in base coins, without a sign. */
  position: Numeric;
  coin: string;
  /** Funding rate as a fraction. */
  rate?: Numeric;
  isCoinMargined: boolean;
  /** Needed for coin-margined perpetuals only. */
  openPrice?: Numeric;
}

/** Next funding payment at the current rate; short positions receive positive rates. Empty while a value is missing. */
const expectedAmount = ({ price, position, rate, isCoinMargined, openPrice }: ExpectedFunding): string => {
  if (rate === undefined || !new SafeDecimal(price).greaterThan(0)) return '';
  const size = new SafeDecimal(position);
  if (!isCoinMargined) return size.times(price).times(rate).toDecimalPlaces(6).toFixed();
  // The position's size in dollars was fixed at the opening price. Its funding is paid in coins at the current price.
  return openPrice ? size.times(openPrice).div(price).times(rate).toDecimalPlaces(8).toFixed() : '';
};

/** Creates an entry that the server doesn't send. */
const createIncome = (income_type: string, timestamp: number, coin: string, amount: string): FSAIncome => ({
  incomeId: `${income_type}/${timestamp}`,
  income_type,
  timestamp,
  coin,
  amount,
  external_id: '',
});

/** The next funding payment at the current rate. `seconds`: the current time. */
export const getFundingFeeRateExpect = (expected: ExpectedFunding, seconds: number): FSAIncome =>
  createIncome('funding_fee_expect', nextFundingTime(seconds), expected.coin, expectedAmount(expected));

/**
 * Latest first. Of entries with the same time, the one with the longest type name comes first. So the expected payment
 * (`funding_fee_expect`) comes before a past one (`funding_fee`).
 */
const byTime = (a: FSAIncome, b: FSAIncome) =>
  b.timestamp - a.timestamp || b.income_type.length - a.income_type.length;

/** Adds an entry for each time without a funding payment, so that the history has no gaps. Input and result: latest first. */
export const formatterFSAIncomesTimestamp = (incomes: readonly FSAIncome[]): readonly FSAIncome[] => {
  const funding = incomes.filter(isFunding).map(({ timestamp }) => timestamp);
  const [first, last] = [incomes[0], incomes.at(-1)];
  if (!first || !last || funding[0] === undefined) return incomes;
  const blanks: FSAIncome[] = [];
  for (let time = funding[0]; time > last.timestamp; time -= fundingPeriod)
    if (!funding.some((paymentTime) => Math.abs(paymentTime - time) < tolerance))
      blanks.push(createIncome('funding_fee_blank', time, first.coin, '0'));
  return [...incomes, ...blanks].toSorted(byTime);
};
