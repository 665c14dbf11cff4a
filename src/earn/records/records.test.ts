/*
 * Checks how profit records become the rows and total of a day, when a new investment starts
 * earning and is first paid, and how record types map to names and signs. Times for the hourly
 * rows are built in the device's time zone, because `hoursOfDay` splits days at local midnight.
 * The payment times use UTC instead, as `profitTimes` counts its periods from 1970. The current
 * time is passed in, so no clock has to be mocked.
 */
import { expect, test } from 'vitest';
import { getFMOpType, getViewType } from '@/earn/spare/fmOpType';
import type { EarnRecord, StakingOpType } from './earnRecord';
import { hoursOfDay } from './hoursOfDay';
import { profitTimes } from './profitTimes';
import { getInterestPrefix } from './recordKinds';

/**
 * The month index 4 is May. Without a `day`, all times fall on the 12th, the day that the tests
 * ask for.
 */
const at = (hour: number, minute = 0, day = 12) => new Date(2026, 4, day, hour, minute).getTime();
const row = (op_type: StakingOpType, time: number, amount = '0.1'): EarnRecord => ({
  id: `${op_type} ${time}`,
  op_type,
  time,
  amount,
  coin: 'USDT',
  product_id: '1',
});
/** The given minute of each hour, latest first. */
const hoursFrom = (last: number, first: number, minute: number) =>
  Array.from({ length: last - first + 1 }, (_, i) => at(last - i, minute));

// "issue_profit" is a payment, and "next_profit" the next one. "promote_recur" is a single record with all unsettled profit since
// its time. The page shows it as one row for each hour.
test.each<[string, EarnRecord[], number[]]>([
  [
    'shows unsettled hours until the next profit',
    [row('next_profit', at(14)), row('promote_recur', at(9, 20))],
    [at(14), ...hoursFrom(13, 9, 20)],
  ],
  [
    'shows unsettled hours until midnight if the next profit comes later',
    [row('next_profit', at(0, 0, 13)), row('promote_recur', at(9, 20))],
    hoursFrom(23, 9, 20),
  ],
  [
    'shows one unsettled hour even if the next profit is already due',
    [row('next_profit', at(9)), row('promote_recur', at(9, 20))],
    [at(9), at(9, 20)],
  ],
  [
    'doesn’t show an hour as unsettled if its profit was paid',
    [row('next_profit', at(3)), row('promote_recur', at(2)), row('issue_profit', at(2))],
    [at(3), at(2)],
  ],
  ['leaves out other days and types', [row('issue_profit', at(5, 0, 11)), row('stake', at(5))], []],
])('a day by the hour: %s', (_, records, times) => {
  // Order counts here: rows keep the order of the records, and only the hours of an unsettled
  // record are generated latest first. From 09:20 to a payment at 14:00 are 4 h 40 min, rounded up
  // to 5 rows, 13:20 to 09:20.
  expect(hoursOfDay(at(0), records).rows.map(({ time }) => time)).toEqual(times);
});

test('the total of a day contains its paid profits, without rounding errors', () => {
  const records = [
    row('next_profit', at(4)),
    row('issue_profit', at(3), '0.1'),
    row('issue_profit', at(2), '0.2'),
    row('issue_profit', at(2, 0, 11), '5'),
  ];
  // Plain floating-point addition would give 0.30000000000000004. The next profit and the 5 paid
  // on the 11th must not count.
  expect(hoursOfDay(at(0), records).total.toFixed()).toBe('0.3');
});

const newProduct = { product_id: '1', product_name: '', coin: 'ETH', lock_days: 0 };
// In seconds. `profit_issue_duration` is the time between payments.
const dailyProfit = { profit_effect_duration: 3600, profit_issue_duration: 86_400 };
/**
 * With the delay of one hour, earning starts at 23:15, just before midnight UTC. From 23:00 on,
 * the first payment would move to the following midnight.
 */
const investmentTime = Date.UTC(2026, 4, 12, 22, 15);

test('a new investment earns after `profit_effect_duration`, and is first paid at the end of a period', () => {
  expect(profitTimes({ ...newProduct, profit_info: dailyProfit }, investmentTime)).toEqual({
    start: Date.UTC(2026, 4, 12, 23, 15),
    // Daily profits are paid at midnight UTC.
    firstProfit: Date.UTC(2026, 4, 13),
  });
});

test('a product with a fixed start pays its first profit `profit_effect_duration` after that start', () => {
  const profit_effective_time = Date.UTC(2026, 4, 12, 23);
  // The payment is 24 hours after the start, at 23:00, and isn't moved to the end of a period.
  const profit_info = { ...dailyProfit, profit_effect_duration: 86_400 };
  expect(profitTimes({ ...newProduct, profit_effective_time, profit_info }, investmentTime)).toEqual({
    start: profit_effective_time,
    firstProfit: Date.UTC(2026, 4, 13, 23),
  });
});

test('a product without profit information, or with a negative funding rate, has no profit times', () => {
  expect(profitTimes(newProduct, investmentTime)).toBeUndefined();
  const product_funding_rate = { expected_apr: '-1', latest_rate: undefined };
  const product = { ...newProduct, profit_info: dailyProfit, product_funding_rate };
  // The profit information is complete here, so only the negative expected rate can lead to
  // undefined.
  expect(profitTimes(product, investmentTime)).toBeUndefined();
});

test('maps types of records case-sensitively, and finds the sign of their amounts', () => {
  expect([getFMOpType('GRANT'), getFMOpType('grant')]).toEqual(['GRANT', undefined]);
  expect([getViewType('NEXT'), getViewType('next')]).toEqual(['nextProfitRecord', undefined]);
  // `map` also passes the index, which `getInterestPrefix` ignores as it takes a single parameter.
  expect((['next_profit', 'claim_profit', 'promote_recur'] as const).map(getInterestPrefix)).toEqual([
    '+',
    '-',
    '',
  ]);
});
