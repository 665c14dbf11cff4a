// Creates the histories of simulated investments in earn products.

import { day, minute } from '../../core/spans';
import { formatMoney, type Money, sumOf } from '../../exchange/money';
import { fundingRateOf } from './productRecords';
import { extraRateAt, periodStart, type Product, rateAt } from './products';
import type { EarnEvent } from './stakes';
import type { Staking } from './staking';

// "issue_profit" pays profit, which stays in the product until the user moves it to the spot account by "claim_profit".
const isProfit = ({ operation }: EarnEvent) => operation === 'issue_profit' || operation === 'claim_profit';
const isTransaction = ({ operation }: EarnEvent) => operation !== 'issue_profit';

interface Row {
  op_type: string;
  time: number;
  amount: string;
  apr?: string;
}

/** Rate of a single funding payment, from which arbitrage products get their yield. Undefined for other products. */
const fundingRateFor = ({ line }: Product, yearlyRate: Money) =>
  line === 'fsArbitrageV2' ? fundingRateOf(yearlyRate) : undefined;

const eventToWire = ({ id, operation, product, amount, time, ...event }: EarnEvent) => {
  // Yearly rates of paid profit: `apr` includes the effect of a coupon, `rate` doesn't.
  const { uniqueId, stake, rate, apr, fee } = event;
  return {
    id,
    op_type: operation,
    product_id: product.id,
    coin: product.coin,
    amount: formatMoney(amount),
    time,
    unique_id: uniqueId,
    apr: apr === undefined ? undefined : formatMoney(apr),
    funding_rate: rate === undefined ? undefined : fundingRateFor(product, rate),
    fee: fee === undefined ? undefined : formatMoney(fee),
    txid: stake?.txid,
    // Investments also contain their current state.
    ...(operation === 'stake' &&
      stake && {
        status: stake.amount > 0n ? 'running' : 'over',
        left_amount: formatMoney(stake.amount),
        repeat: stake.isRepeated,
        estimated_end_time: stake.end,
      }),
  };
};

/** Expected profit: "promote_recur" is the part since the last payment, "next_profit" the whole next payment. */
const pendingOf = (staking: Staking, userId: string, product: Product, now: number) => {
  const stakes = staking.stakesOf(userId, product);
  const [firstStake] = stakes;
  if (!firstStake) return [];
  // End of the time for which profit has been paid.
  const from = Math.min(...stakes.map(({ paidTo }) => paidTo));
  const nextPayment = periodStart(product, Math.max(now, from)) + product.period;
  const rate = rateAt(product, now) + extraRateAt(product, now);
  const profitUntil = (time: number) => {
    const { profit, bonus, apr } = staking.earnedBy(userId, product, time);
    return { amount: formatMoney(profit + bonus), apr: formatMoney(apr) };
  };
  const productFields = {
    product_id: product.id,
    coin: product.coin,
    funding_rate: fundingRateFor(product, rate),
  };
  return [
    {
      id: `next ${product.id}`,
      op_type: 'next_profit',
      ...productFields,
      ...profitUntil(nextPayment),
      time: nextPayment,
    },
    ...(from < now
      ? [
          {
            id: `now ${product.id}`,
            op_type: 'promote_recur',
            ...productFields,
            ...profitUntil(now),
            time: from,
          },
        ]
      : []),
  ];
};

interface Filter {
  userId: string;
  /** Products to include. */
  products: readonly Product[];
  now: number;
}

/** The newest first. */
const eventsOf = (staking: Staking, { userId, products }: Filter) =>
  staking
    .eventsOf(userId)
    .filter(({ product }) => products.includes(product))
    .toReversed();

export const transactionsOf = (staking: Staking, filter: Filter) =>
  eventsOf(staking, filter).filter(isTransaction).map(eventToWire);

export const profitsOf = (staking: Staking, filter: Filter): Row[] => [
  ...filter.products.flatMap((product) => pendingOf(staking, filter.userId, product, filter.now)),
  ...eventsOf(staking, filter).filter(isProfit).map(eventToWire),
];

/** Sum of the profit paid between two times. */
export const issuedOf = (staking: Staking, filter: Filter, from = 0, to = Infinity) =>
  sumOf(
    eventsOf(staking, filter).filter(
      ({ operation, time }) => operation === 'issue_profit' && time >= from && time <= to,
    ),
    ({ amount }) => amount,
  );

/** Converts a time zone such as "+08:00" to milliseconds. */
const offsetOf = (timezone = '') => {
  const [, sign, hours = '0', minutes = '0'] = /^([+-])(\d\d):?(\d\d)$/.exec(timezone) ?? [];
  return (sign === '-' ? -1 : 1) * (Number(hours) * 60 + Number(minutes)) * minute;
};

/** Profit by day in a time zone, the latest first. Returns `count` days that started before a time. */
export const profitDaysOf = (
  staking: Staking,
  filter: Filter,
  { timezone, before, count }: { timezone?: string; before: number; count: number },
) => {
  const offset = offsetOf(timezone);
  const days = new Map<number, Row[]>();
  for (const row of profitsOf(staking, filter)) {
    if (row.op_type === 'claim_profit') continue;
    // The next profit counts for the current day, even if it is due later.
    const localTime = Math.min(row.time, filter.now) + offset;
    const localMidnight = localTime - (localTime % day);
    const start = localMidnight - offset;
    if (start >= before) continue;
    const dayRows = days.get(start);
    if (dayRows) dayRows.push(row);
    else days.set(start, [row]);
  }
  return [...days]
    .toSorted(([a], [b]) => b - a)
    .slice(0, count)
    .map(([time, records]) => ({
      time,
      records,
      // Without the expected profit that `records` can contain.
      amount: formatMoney(issuedOf(staking, filter, time, time + day - 1)),
    }));
};
