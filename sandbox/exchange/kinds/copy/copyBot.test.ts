import { expect, test } from 'vitest';
import type { Item } from '../../../market/wire';
import type { Holding } from '../../bots/bot';
import { copyOf, requestLike } from '../../bots/copies';
import { openOrdersOf } from '../../bots/botRecords';
import { house } from '../../ledger';
import { money, textOf } from '../../money';
import { checkBooks, day, openExchange, user } from '../forTests';

/** A lead trader whose bot runs strategies like those of others, each with half of the money; and a copy of it. */
const openCopy = (types: readonly string[], quote_investment: string, way: Item = {}) => {
  const { exchange, jump } = openExchange();
  const { holdings, ledger, market, events } = exchange;
  const strategyOf = (type: string, sum: string): Item => {
    const known = holdings.allShared().flatMap((bot) => [bot, ...bot.parts]);
    const model = known.find(({ kind }) => kind.type === type)!;
    return { ...requestLike(model, sum), hm_order_type: type, base: model.pair.base, quote: 'USDT' };
  };
  ledger.move(house, 'trader/spot', 'USDT', money(20_000), 'deposit');
  const leader = holdings.create('trader', 'copy_bot', {
    base: 'ETH',
    quote: 'USDT',
    quote_investment: '10000',
    strategies: types.map((type) => strategyOf(type, '5000')),
  });
  leader.share = { id: 'lead', settings: { share_ratio: '0.1' } };
  const follow = (sum: string, how: Item) =>
    holdings.create(user, 'copy_bot', { copy_from: leader.id, quote_investment: sum, ...how });
  const copy = follow(quote_investment, way);
  return {
    exchange,
    jump,
    leader,
    copy,
    follow,
    strategyOf,
    lead: (action: string, body: Item = {}, bot: Holding = leader) =>
      holdings.act('trader', bot.id, action, body),
    step: (coin: string, factor: number) => {
      market.stepCoin(coin, factor, events.now());
      jump(5000);
    },
  };
};
const recordOf = ({ bot }: Holding) => bot.record() as Item;
const investedIn = ({ history }: Holding) => history.invested.map(({ amount }) => textOf(amount));

test('a copy runs each strategy of its leader with the same part of its own money, and ends with it', () => {
  const types = ['grid_v5', 'martingale'];
  const { exchange, jump, leader, copy, lead } = openCopy(types, '2000');
  expect(copy.parts.map((part) => [part.kind.type, ...investedIn(part)])).toEqual([
    ['grid_v5', '1000'],
    ['martingale', '1000'],
  ]);
  jump(10 * day);
  checkBooks(exchange);
  expect(copy.parts.filter(({ history }) => history.trades.length)).toHaveLength(2);
  const [first] = leader.parts;
  lead('cancel', { close_sell_model: 'TO_QUOTE' }, first);
  expect(copy.parts.map(({ status }) => status)).toEqual(['canceled', 'open']);
  lead('cancel', { close_sell_model: 'TO_QUOTE' });
  expect([leader.status, copy.status, copy.reason]).toEqual(['canceled', 'canceled', 'follow_kol']);
  checkBooks(exchange);
});

const endings: [string, number, number][] = [
  ['a tenth of a gain', 1.03, 0.1],
  ['nothing of a loss', 0.9, 0],
];
test.each([
  ...endings.map((ending) => ['copy_bot', ...ending] as const),
  ...endings.map((ending) => ['grid_v5', ...ending] as const),
])('of a copied %s the leader gets %s', (type, _, factor, share) => {
  const { exchange, jump, step } = openCopy(['grid_v5'], '2000');
  const { holdings, ledger } = exchange;
  const leader = holdings.allShared().find(({ kind, userId }) => kind.type === type && userId !== 'trader')!;
  const copy = holdings.create(user, type, copyOf(leader, '2000'));
  const purse = `${leader.userId}/spot`;
  const before = ledger.balance(purse, 'USDT');
  const spot = ledger.balance(`${user}/spot`, 'USDT');
  for (const coin of ['ETH', 'BTC', 'SOL']) step(coin, factor);
  jump(5000);
  holdings.act(user, copy.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
  const got = Number(textOf(ledger.balance(purse, 'USDT') - before));
  const gain = Number(textOf(ledger.balance(`${user}/spot`, 'USDT') - spot)) + got - 2000;
  expect(Math.sign(gain)).toBe(Math.sign(factor - 1));
  expect(got).toBeCloseTo(gain * share, 9);
  const told = holdings.toWire(copy).hm_order_data;
  expect(told).toMatchObject({ share_ratio: '0.1', given_share_profit: expect.any(String) });
  expect(Number(told.given_share_profit)).toBeCloseTo(got, 9);
  checkBooks(exchange);
});

test('profit that is taken out is shared at once, and not again at the end', () => {
  const { exchange, jump } = openExchange();
  const { holdings, ledger } = exchange;
  const leader = holdings.allShared().find(({ kind }) => kind.type === 'grid_v5')!;
  const copy = holdings.create(user, 'grid_v5', copyOf(leader, '5000'));
  const got = () => Number(textOf(leader.received));
  jump(20 * day);
  const free = copy.bot.extractable!();
  expect(free).toBeGreaterThan(0n);
  holdings.act(user, copy.id, 'take_profit', {});
  expect(got()).toBeCloseTo(Number(textOf(free)) / 10, 9);
  const spot = ledger.balance(`${user}/spot`, 'USDT');
  const early = got();
  holdings.act(user, copy.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
  const back = Number(textOf(ledger.balance(`${user}/spot`, 'USDT') - spot));
  const gained = back + (got() - early) + Number(textOf(free)) - 5000;
  expect(got()).toBeCloseTo(Math.max(early, gained / 10), 9);
  checkBooks(exchange);
});

test('each strategy keeps its fixed amount; a copy without one begins with what its leader does next', () => {
  const { exchange, jump, follow, copy, lead, strategyOf } = openCopy(['martingale'], '1000', {
    follow_type: 'FIX_AMOUNT',
    once_amount: '400',
  });
  const waiting = follow('1000', { sub_order_ids: [] });
  const move = (direction: string, amount: string) =>
    exchange.holdings.act(user, copy.id, 'transfer', { type: 'invest', direction, amount });
  const invested = () =>
    [copy, waiting].map((bot) => {
      const { running_order_quote_investment: running, usable_quote_amount: usable } = recordOf(bot);
      return [running, usable];
    });
  jump(day);
  expect(waiting.parts).toEqual([]);
  move('in', '100');
  expect(() => move('out', '701')).toThrow('at most 700');
  expect(invested()).toEqual([
    ['400', '700'],
    ['0', '1000'],
  ]);
  lead('open_strategy', strategyOf('grid_v5', '5000'));
  expect(invested()).toEqual([
    ['800', '300'],
    ['500', '500'],
  ]);
  jump(day);
  checkBooks(exchange);
  for (const { id } of [copy, waiting])
    exchange.holdings.act(user, id, 'cancel', { close_sell_model: 'TO_QUOTE' });
  checkBooks(exchange);
});

test('a copy ends at the loss that its user has set, whatever its leader does, and can set later', () => {
  const { exchange, leader, copy, follow, step } = openCopy(['grid_v5'], '2000', { loss_stop_amount: '100' });
  const later = follow('2000', {});
  const { holdings } = exchange;
  const [part] = later.parts;
  const setStop = (id: string, value: string) =>
    holdings.act(user, id, 'trigger_price', { type: 'stop-loss', stop_type: 'profit_amount', value });
  expect(() => setStop(part!.id, '100')).toThrow('its leader');
  setStop(later.id, '1500');
  holdings.act(user, later.id, 'transfer', { type: 'invest', direction: 'in', amount: '1000' });
  step('ETH', 0.97);
  expect(copy.status).toBe('open');
  step('ETH', 0.8);
  expect([leader.status, copy.status, copy.reason, later.status]).toEqual([
    'open',
    'canceled',
    'loss_stop',
    'open',
  ]);
  setStop(later.id, '100');
  step('ETH', 1);
  expect([later.status, later.reason]).toEqual(['canceled', 'loss_stop']);
  checkBooks(exchange);
});

test('a copy takes over what its leader changes, but for the money; what its own does not allow leaves it as it is', () => {
  const { exchange, jump, leader, lead, copy, follow } = openCopy(['grid_v5'], '4000');
  const [strategy] = leader.parts;
  const read = ({ parts: [part] }: Holding) => recordOf(part!);
  const { top } = read(copy);
  lead('adjust_params', { top: String(Number(top) * 1.1), row: 25, quote_invest: '500' }, strategy);
  expect(read(copy)).toMatchObject({ row: 25, total_cost: '2000' });
  lead('pause', {}, strategy);
  expect(read(copy)).toMatchObject({ status: 'paused' });
  lead('resume', {}, strategy);

  const small = follow('120', {});
  lead('adjust_params', { row: 150 }, strategy);
  expect([read(copy).row, read(small).row]).toEqual([150, 25]);
  jump(day);
  checkBooks(exchange);
});

test('what a leader hides is in no copy; a copy of settings goes on alone, and can begin late where that is allowed', () => {
  const { exchange } = openExchange();
  const { holdings } = exchange;
  const leader = holdings.allShared().find(({ kind }) => kind.type === 'grid_v5')!;
  holdings.act(leader.userId, leader.id, 'note', { note: 'mine' });
  leader.share!.settings.parameter_hidden = true;
  const request = copyOf(leader, '1000');
  const copy = holdings.create(user, 'grid_v5', request);
  const told = holdings.toWire(copy);
  expect(recordOf(copy)).toMatchObject({ row: 30 });
  for (const one of [request, told.hm_order_data])
    for (const name of ['top', 'bottom', 'row', 'per_volume']) expect(one).not.toHaveProperty(name);
  expect(told.hm_order_data).toMatchObject({ parameter_hidden: true });
  expect(JSON.stringify([request, told])).not.toMatch(/mine|Calm waters/);
  expect(openOrdersOf(copy)).toEqual([]);

  holdings.act(leader.userId, leader.id, 'cancel', {});
  expect(copy.status).toBe('open');
  const late = () => holdings.create(user, 'grid_v5', copyOf(leader, '1000')).status;
  expect(late).toThrow('has ended');
  leader.share!.settings.enable_follow_closed = true;
  expect(late()).toBe('open');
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
