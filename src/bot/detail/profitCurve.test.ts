import { expect, test } from 'vitest';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queryGridProBalanceSequenceHandle } from './balanceChart';
import { botOf } from './botForTests';
import { profitCurve } from './profitCurve';

setDependenciesForTests('http://127.0.0.1:9');

/** Chart of a bot with a single point from the server. */
const chartWith = (type: string, point: object) =>
  queryGridProBalanceSequenceHandle([{ timestamp: 3_000_000, ...point }], type);

/** Has invested 100, and its card shows a profit of 5. */
const endedBot = (() => {
  const bot = botOf(
    'ig',
    { quote_total_investment: '100', total_cost: '100', profit_withdrawn: '0' },
    { status: 'closed', close_time: 9_000_000 },
  );
  const record = { ...bot.exchangeIGOrder, totalProfit: 5, totalProfitPercent: 5 };
  return { ...bot, exchangeIGOrder: record } as ExchangeOrder;
})();

const profitsAndBalances = (chart: ReturnType<typeof chartWith>) =>
  profitCurve(chart, endedBot).map(({ profit, balance }) => [Number(profit), Number(balance)]);

test("ends with the profit on the bot's card, also if its points contain realized profit only", () => {
  const chart = chartWith('ig', { balance: '98', investment: '100', profit: '1' });
  expect(profitsAndBalances(chart)).toEqual([
    // The total profit is the balance minus the investment.
    [98 - 100, 98],
    // The profit has risen from -2 to 5 since, and the balance by the same amount.
    [5, 98 + 7],
  ]);
});

test('a withdrawal reduces the balance, but not the profit', () => {
  // The user has withdrawn 3 of 101.
  const values = { balance: '98', investment: '100', profit: '1' };
  const chart = chartWith('ig', { ...values, balance_in_usdt: '98', total_profit_in_usdt: '1' });
  expect(profitsAndBalances(chart)).toEqual([
    [1, 98],
    [5, 98 + 4],
  ]);
});

test('without a history, the balance is the investment plus the profit', () => {
  expect(profitCurve(undefined, endedBot).at(-1)).toMatchObject({ profit: '5', balance: '105' });
  // The record of arbitrage bots lacks margin that was added later, so their balance is unknown.
  const arbitrage = botOf(
    'fsa',
    { investment: '100', total_profit: '5' },
    { status: 'closed', close_time: 9_000 },
  );
  expect(profitCurve(undefined, arbitrage).at(-1)?.balance).toBe('');
});

test('the balance of a recurring plan includes purchases since the last point of its chart', () => {
  const chart = chartWith('enhanced_aip', { balance: '102', investment: '100', profit: '2' });
  const plan = botOf('enhanced_aip', { total_invest: '150', profit: '3', coins: [] });
  expect(profitCurve(chart, plan).map(({ balance }) => balance)).toEqual(['102', '153']);
});

test('withdrawals do not increase the return of a bot', () => {
  const grid = botOf('grid_v5', {}, { isPublished: true });
  const returnWith = (point: object) => profitCurve(chartWith('grid_v5', point), grid)[0]?.balancePercent;
  // 60 ÷ 100. The user has withdrawn 50 of 160.
  expect(returnWith({ balance: '110', total_profit: '60', investment: '100' })).toBe(0.6);
  // Without the investment in the record, it is the balance minus the profit: 10 ÷ 100.
  expect(returnWith({ balance: '110', total_profit: '10' })).toBe(0.1);
});
