import { expect, test } from 'vitest';
import type { Item } from '../../../market/wire';
import { textOf } from '../../money';
import { checkBooks, day, openExchange, user } from '../forTests';

const openCopy = (type: string, quote_investment: string) => {
  const { exchange, jump } = openExchange();
  const { holdings } = exchange;
  const leader = holdings.allShared().find(({ kind }) => kind.type === type)!;
  const copy = holdings.create(user, 'copy_bot', { copy_from: leader.id, quote_investment });
  const lead = (action: string, body: Item = {}) => holdings.act(leader.userId, leader.id, action, body);
  return { exchange, jump, leader, copy, lead, read: () => copy.bot.record() as Item };
};

test.each([
  ['grid_v5', '2000', 5],
  ['martingale', '1000', 1],
  ['smart_rebalance', '1500', 5],
])('a copy of a %s trades with a sum of its own, and ends with its leader', (type, sum, trades) => {
  const { exchange, jump, leader, copy, lead } = openCopy(type, sum);
  jump(10 * day);
  checkBooks(exchange);
  expect(copy.history.trades.length).toBeGreaterThanOrEqual(trades);
  lead('cancel', { close_sell_model: 'TO_QUOTE' });
  expect([leader.status, copy.status, copy.reason]).toEqual(['canceled', 'canceled', 'follow_kol']);
  checkBooks(exchange);
});

test.each([
  ['a tenth of a gain', 1.03, 0.1],
  ['nothing of a loss', 0.9, 0],
])('the leader gets %s', (_, factor, share) => {
  const { exchange, jump, leader, copy } = openCopy('grid_v5', '2000');
  const { ledger, market, events, holdings } = exchange;
  const purse = `${leader.userId}/spot`;
  const before = ledger.balance(purse, 'USDT');
  market.stepCoin('ETH', factor, events.now());
  jump(5000);
  holdings.act(user, copy.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
  const got = Number(textOf(ledger.balance(purse, 'USDT') - before));
  const back = ledger.journal.findLast(({ why, of }) => why === 'return' && of === copy.id);
  const gain = Number(textOf(back?.amount ?? 0n)) + got - 2000;
  expect(Math.sign(gain)).toBe(Math.sign(factor - 1));
  expect(got).toBeCloseTo(gain * share, 9);
  checkBooks(exchange);
});

test('each strategy keeps its fixed amount; a copy without one begins with what its leader does next', () => {
  const { exchange, jump } = openExchange();
  const { holdings } = exchange;
  const leader = holdings.allShared().find(({ kind }) => kind.type === 'martingale')!;
  const open = (way: Item) =>
    holdings.create(user, 'copy_bot', { copy_from: leader.id, quote_investment: '1000', ...way });
  const move = (id: string, direction: string, amount: string) =>
    holdings.act(user, id, 'transfer', { type: 'invest', direction, amount });
  const fixed = open({ follow_type: 'FIX_AMOUNT', once_amount: '400' });
  const waiting = open({ sub_order_ids: [] });
  const invested = () =>
    [fixed, waiting].map(({ bot }) => {
      const { running_order_quote_investment: running, usable_quote_amount: usable } = bot.record() as Item;
      return [running, usable];
    });
  jump(day);
  expect(waiting.history.trades).toEqual([]);
  move(fixed.id, 'in', '100');
  expect(() => move(fixed.id, 'out', '701')).toThrow('at most 700');
  expect(invested()).toEqual([
    ['400', '700'],
    ['0', '1000'],
  ]);
  holdings.act(leader.userId, leader.id, 'stop_scaling_price', { base: 'SOL', stop_scaling_price: '9000' });
  jump(10 * day);
  expect(waiting.history.trades.length).toBeGreaterThan(0);
  expect(invested()).toMatchObject([
    ['400', '700'],
    ['1000', expect.any(String)],
  ]);
  const largest = Math.max(...fixed.history.trades.map(({ value }) => Number(textOf(value))));
  expect(largest).toBeLessThan(500);
  checkBooks(exchange);
  for (const { id } of [fixed, waiting]) holdings.act(user, id, 'cancel', { close_sell_model: 'TO_QUOTE' });
  checkBooks(exchange);
});

test('a copy ends at the loss that its user has set, whatever its leader does', () => {
  const { exchange, jump } = openExchange();
  const { holdings, market, events } = exchange;
  const leader = holdings.allShared().find(({ kind }) => kind.type === 'grid_v5')!;
  const about = { copy_from: leader.id, quote_investment: '2000', loss_stop_amount: '100' };
  const copy = holdings.create(user, 'copy_bot', about);
  market.stepCoin('ETH', 0.97, events.now());
  jump(5000);
  expect(copy.status).toBe('open');
  market.stepCoin('ETH', 0.85, events.now());
  jump(5000);
  expect([leader.status, copy.status, copy.reason]).toEqual(['open', 'canceled', 'loss_stop']);
  checkBooks(exchange);
});

test('its user can set that loss later, and see what the copy runs without changing it', () => {
  const { exchange, jump, copy } = openCopy('grid_v5', '2000');
  const { holdings, market, events } = exchange;
  const innerId = `${copy.id}-1`;
  const setStop = (id: string, value: string) =>
    holdings.act(user, id, 'trigger_price', { type: 'stop-loss', stop_type: 'profit_amount', value });
  expect(holdings.toWire(holdings.find(user, innerId))).toMatchObject({
    hm_order_type: 'grid_v5',
    copy_bot_order_id: copy.id,
  });
  expect(() => setStop(innerId, '100')).toThrow('its leader');

  setStop(copy.id, '1500');
  holdings.act(user, copy.id, 'transfer', { type: 'invest', direction: 'in', amount: '1000' });
  market.stepCoin('ETH', 0.85, events.now());
  jump(5000);
  expect(copy.status).toBe('open');
  setStop(copy.id, '100');
  jump(5000);
  expect([copy.status, copy.reason]).toEqual(['canceled', 'loss_stop']);
  checkBooks(exchange);
});

test('a copy takes over what its leader changes, but for the money; what its own does not allow leaves it as it is', () => {
  const { exchange, jump, leader, lead, read, copy } = openCopy('grid_v5', '2000');
  const { top } = read();
  lead('adjust_params', { top: String(Number(top) * 1.1), row: 25, quote_invest: '500' });
  expect(read()).toMatchObject({ row: 25, total_cost: '2000' });
  lead('pause');
  expect(read()).toMatchObject({ status: 'paused' });
  lead('resume');

  const small = exchange.holdings.create(user, 'copy_bot', { ...copy.request, quote_investment: '60' });
  lead('adjust_params', { row: 150 });
  expect([read().row, (small.bot.record() as Item).row]).toEqual([150, 25]);
  jump(day);
  checkBooks(exchange);

  leader.share!.settings.enable_follow_closed = false;
  lead('cancel');
  expect([leader.status, copy.status]).toEqual(['canceled', 'open']);
});

test('a deposit earns each day; its user has back all that it has earned', () => {
  const { exchange, jump } = openExchange();
  const { holdings, ledger } = exchange;
  const before = ledger.balance(`${user}/spot`, 'BTC');
  const deposit = holdings.create(user, 'flexible_deposit', { coin: 'BTC', amount: '0.5' });
  jump(2 * day);
  checkBooks(exchange);
  const act = (action: string, amount: string) =>
    holdings.act(user, deposit.id, action, { coin: 'BTC', amount });
  expect(() => act('redeem', '0.50001')).toThrow('at most 0.5');
  act('redeem', '0.2');
  act('redeem', '0.3');
  expect(deposit.status).toBe('closed');
  // 0.5 at 0.00002 a day, twice.
  expect(ledger.balance(`${user}/spot`, 'BTC') - before).toBe(20_000_000_000_000n);
  checkBooks(exchange);
});
