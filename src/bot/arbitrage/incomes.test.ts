import { beforeAll, expect, test } from 'vitest';
import { loadTexts } from '../../../scripts/vitest/loadTexts';
import { formatterFSAIncomesTimestamp, getFundingFeeRateExpect, nextFundingTime } from './fundingTimes';
import { groupIncomes } from './incomeGroups';
import type { FSAIncome } from './incomes';
import { calculateFSAIncomeProfitDisplay } from './incomeTexts';

beforeAll(() => loadTexts());

const at = (text: string) => Date.parse(`2026-01-05T${text}Z`) / 1000;

test.each([
  ['15:47:00', '16:00:00'],
  ['08:00:00', '08:00:00'],
  ['16:00:01', '24:00:00'],
])('at %s, the next funding is paid at %s', (now, next) => expect(nextFundingTime(at(now))).toBe(at(next)));

const expected = { price: 40_000, position: 0.5, coin: 'USDT', rate: 0.0001, isCoinMargined: false };
const inCoin = { price: 50_000, position: 100, coin: 'BTC', rate: 0.0001, isCoinMargined: true };
test.each([
  [expected, '2'],
  [{ ...expected, rate: undefined }, ''],
  [{ ...expected, price: 0 }, ''],
  // The opening price sets the position's value in dollars: 100 BTC opened at 40,000 are 80 BTC at 50,000.
  [{ ...inCoin, openPrice: 40_000 }, '0.008'],
  [inCoin, ''],
])('with %j, expects a payment of %s', (terms, amount) =>
  expect(getFundingFeeRateExpect(terms, at('15:00:00'))).toMatchObject({ amount, coin: terms.coin }),
);

const income = (income_type: string, time: number, external_id = ''): FSAIncome => ({
  incomeId: `${income_type}${time}`,
  income_type,
  timestamp: time,
  coin: 'USDT',
  amount: '1',
  external_id,
});
const kindsOf = (incomes: readonly FSAIncome[]) =>
  formatterFSAIncomesTimestamp(incomes).map(({ income_type }) => income_type);

test('marks missing funding payments, but not those that are less than 3000 seconds late', () => {
  const [evening, morning, night] = [at('16:00:00'), at('08:00:00'), at('00:00:00')];
  const opened = income('open_position', night - 100);
  const withinTolerance = [income('funding_fee', evening), income('funding_fee', morning + 2999), opened];
  // The payment at midnight is missing.
  expect(kindsOf(withinTolerance)).toEqual([
    'funding_fee',
    'funding_fee',
    'funding_fee_blank',
    'open_position',
  ]);
  // The payment is too late to count for 08:00, so 08:00 and midnight are marked.
  const beyondTolerance = [income('funding_fee', evening), income('funding_fee', morning + 3000), opened];
  expect(kindsOf(beyondTolerance).filter((kind) => kind === 'funding_fee_blank')).toHaveLength(2);
  // Without any funding payment, the list is returned unchanged.
  expect(kindsOf([opened, income('add_position', evening)])).toEqual(['open_position', 'add_position']);
  // At the same time, the expected payment comes before the received one.
  expect(kindsOf([income('funding_fee', morning), income('funding_fee_expect', morning)])).toEqual([
    'funding_fee_expect',
    'funding_fee',
  ]);
});

test('groups a reduction with its fees, but not an addition', () => {
  const reduced = ['reduce_position_fee', 'reduce_position'].map((kind) => income(kind, 9, 'a'));
  const added = ['add_position_fee', 'add_position'].map((kind) => income(kind, 5, 'b'));
  const groups = groupIncomes([...reduced, ...added]);
  expect(groups.map(({ settlement, incomes }) => [settlement, incomes.length])).toEqual([
    ['reduce_position', 2],
    [undefined, 1],
    [undefined, 1],
  ]);
});

test('groups fees of one change that were paid in two coins', () => {
  const fee = (coin: string, changeId: string) => ({
    ...income('add_position_fee', 5, changeId),
    coin,
    incomeId: coin + changeId,
  });
  const groups = groupIncomes([fee('USDT', 'a'), fee('BTC', 'a'), fee('USDT', 'b'), fee('BTC', '')]);
  expect(groups.map(({ incomes }) => incomes.map(({ incomeId }) => incomeId))).toEqual([
    ['USDTa', 'BTCa'],
    ['USDTb'],
    ['BTC'],
  ]);
});

const terms = { investment: 10_000, price: 50_000, base: 'BTC', quote: 'USDT', isAnnualized: false };
// Expects the amount in the coin of the investment, the original amount if it was converted, and the percentage.
test.each([
  ['funding_fee', '2', 'USDT', {}, ['+2 USDT', '', '0.02%']],
  // 0.02%, three times a day.
  ['funding_fee', '2', 'USDT', { isAnnualized: true }, ['+2 USDT', '', '21.9% a year']],
  ['funding_fee', '-0.0001', 'BTC', {}, ['-5 USDT', '= -0.0001 BTC', '-0.05%']],
  ['funding_fee', '0.0001', 'BTC', { price: 0 }, ['--', '= 0.0001 BTC', '--']],
  ['funding_fee', '2', 'USDT', { investment: 0 }, ['+2 USDT', '', '--']],
  // The investment was another one at that time.
  ['funding_fee', '2', 'USDT', { investment: undefined }, ['+2 USDT', '', undefined]],
  // A reverse arbitrage is counted in its base coin, also after it ended, when no price is loaded.
  [
    'funding_fee',
    '0.0001',
    'BTC',
    { investment: 1, investmentCoin: 'BTC', price: 0 },
    ['+0.0001 BTC', '', '0.01%'],
  ],
  [
    'funding_fee',
    '5',
    'USDT',
    { investment: 1, investmentCoin: 'BTC' },
    ['+0.0001 BTC', '= 5 USDT', '0.01%'],
  ],
  ['funding_fee_expect', '', 'USDT', {}, ['--', '', '--']],
  ['funding_fee_blank', '0', 'USDT', {}, ['0 USDT', '', 'Nothing was paid']],
  ['reduce_position', '-1.5', 'BTC', {}, ['Sold 1.5 BTC', '', undefined]],
  // The coins may have been returned instead.
  ['close_position', '-1.5', 'BTC', {}, ['1.5 BTC', '', undefined]],
  ['add_position', '300', 'USDT', {}, ['Put in 300 USDT', '', undefined]],
  // Only funding is annualized.
  ['add_position_fee', '-1', 'USDT', { isAnnualized: true }, ['-1 USDT', '', '-0.01%']],
])('describes %s of %s %s with %j', (income_type, amount, coin, change, texts) => {
  const shown = calculateFSAIncomeProfitDisplay(
    { ...income(income_type, 1), amount, coin },
    { ...terms, ...change },
  );
  expect([shown.profit, shown.subProfit, shown.annualized]).toEqual(texts);
});
