import { expect, test } from 'vitest';
import { day } from '../../../core/spans';
import type { JsonObject } from '../../../market/wire';
import type { Holding } from '../../bots/bot';
import { openOrdersOf } from '../../bots/botRecords';
import { copyOf, requestLike } from '../../bots/copies';
import { usdPriceOf } from '../../core';
import { houseAccount } from '../../ledger';
import { formatMoney, money, multiply, sumOf } from '../../money';
import { checkBooks, openExchange, user } from '../forTests';

/**
 * Creates a leader's bot with a strategy of each type, and a copy that invests `quote_investment`. Each strategy gets half of the
 * money, so a single one leaves the other half unused.
 */
const openCopy = (types: readonly string[], quote_investment: string, copySettings: JsonObject = {}) => {
  const { exchange, jump } = openExchange();
  const { holdings, ledger, market, events } = exchange;
  /** Request for a strategy with the settings of a bot of this type, which the sandbox shares. */
  const strategyOf = (type: string, investment: string): JsonObject => {
    const sharedBots = holdings.allShared().flatMap((bot) => [bot, ...bot.parts]);
    const sharedBot = sharedBots.find(({ kind }) => kind.type === type)!;
    return {
      ...requestLike(sharedBot, investment),
      hm_order_type: type,
      base: sharedBot.pair.base,
      quote: 'USDT',
    };
  };
  ledger.move(houseAccount, 'trader/spot', 'USDT', money(20_000), 'deposit');
  const leader = holdings.create('trader', 'copy_bot', {
    base: 'ETH',
    quote: 'USDT',
    quote_investment: '10000',
    strategies: types.map((type) => strategyOf(type, '5000')),
  });
  leader.share = { id: 'lead', settings: { share_ratio: '0.1' } };
  /** Creates another copy of the leader. */
  const follow = (investment: string, settings: JsonObject) =>
    holdings.create(user, 'copy_bot', { copy_from: leader.id, quote_investment: investment, ...settings });
  const copy = follow(quote_investment, copySettings);
  return {
    exchange,
    jump,
    leader,
    copy,
    follow,
    strategyOf,
    /** Acts on the leader's bot, or one of its parts. */
    lead: (action: string, body: JsonObject = {}, bot: Holding = leader) =>
      holdings.act('trader', bot.id, action, body),
    /** Multiplies the price of a coin. */
    step: (coin: string, factor: number) => {
      market.stepCoin(coin, factor, events.now());
      jump(5000);
    },
  };
};
const recordOf = ({ bot }: Holding) => bot.record() as JsonObject;
const investedIn = ({ history }: Holding) => history.invested.map(({ amount }) => formatMoney(amount));

test('a copy runs each strategy of its leader with the same share of its own money, and ends with the leader', () => {
  const types = ['grid_v5', 'martingale'];
  const { exchange, jump, leader, copy, lead } = openCopy(types, '2000');
  expect(copy.parts.map((part) => [part.kind.type, ...investedIn(part)])).toEqual([
    ['grid_v5', '1000'],
    ['martingale', '1000'],
  ]);
  jump(10 * day);
  checkBooks(exchange);
  // Both strategies of the copy have traded.
  expect(copy.parts.filter(({ history }) => history.trades.length)).toHaveLength(2);
  const [first] = leader.parts;
  lead('cancel', { close_sell_model: 'TO_QUOTE' }, first);
  expect(copy.parts.map(({ status }) => status)).toEqual(['canceled', 'open']);
  lead('cancel', { close_sell_model: 'TO_QUOTE' });
  // "follow_kol": the copy has ended because its leader has.
  expect([leader.status, copy.status, copy.reason]).toEqual(['canceled', 'canceled', 'follow_kol']);
  checkBooks(exchange);
});

/** Result in the test's title, factor of all prices, and the leader's share of the total profit. */
const endings: [string, number, number][] = [
  ['a tenth of a profit', 1.03, 0.1],
  ['nothing of a loss', 0.9, 0],
];
test.each([
  ...endings.map((ending) => ['copy_bot', ...ending] as const),
  ...endings.map((ending) => ['grid_v5', ...ending] as const),
])('the leader of a copied %s receives %s', (type, _, factor, share) => {
  const { exchange, jump, step } = openCopy(['grid_v5'], '2000');
  const { holdings, ledger } = exchange;
  // A leader from the demo data, not that of `openCopy`, of which this test only uses the exchange.
  const leader = holdings.allShared().find(({ kind, userId }) => kind.type === type && userId !== 'trader')!;
  const copy = holdings.create(user, type, copyOf(leader, '2000'));
  const ledgerAccount = `${leader.userId}/spot`;
  const leadersBalance = ledger.balance(ledgerAccount, 'USDT');
  const usersBalance = ledger.balance(`${user}/spot`, 'USDT');
  for (const coin of ['ETH', 'BTC', 'SOL']) step(coin, factor);
  jump(5000);
  holdings.act(user, copy.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
  const leadersShare = Number(formatMoney(ledger.balance(ledgerAccount, 'USDT') - leadersBalance));
  const totalProfit =
    Number(formatMoney(ledger.balance(`${user}/spot`, 'USDT') - usersBalance)) + leadersShare - 2000;
  expect(Math.sign(totalProfit)).toBe(Math.sign(factor - 1));
  expect(leadersShare).toBeCloseTo(totalProfit * share, 9);
  const wire = holdings.toWire(copy).hm_order_data;
  expect(wire).toMatchObject({ share_ratio: '0.1', given_share_profit: expect.any(String) });
  expect(Number(wire.given_share_profit)).toBeCloseTo(leadersShare, 9);
  checkBooks(exchange);
});

test('a copy shares each profit only once, at withdrawals and at its end', () => {
  const { exchange, jump } = openExchange();
  const { holdings, ledger, market, events } = exchange;
  const leader = holdings.allShared().find(({ kind }) => kind.type === 'grid_v5')!;
  const price = market.price(leader.pair, events.now());
  const range = { top: (price * 1.3).toFixed(2), bottom: (price * 0.7).toFixed(2), row: 80 };
  const copy = holdings.create(user, 'grid_v5', { ...copyOf(leader, '5000'), ...range });
  const [userAccount, leaderAccount] = [`${user}/spot`, `${leader.userId}/spot`];
  const usdtOf = (ledgerAccount: string) => ledger.balance(ledgerAccount, 'USDT');
  const start = { own: usdtOf(userAccount), leaders: usdtOf(leaderAccount) };
  const sharedProfit = () => usdtOf(leaderAccount) - start.leaders;
  /** Total profit of the copy so far, including the leader's share. */
  const totalProfit = () => {
    const coins = ledger.coinsOf(copy.ledgerAccount);
    const value = sumOf(coins, ([coin, amount]) => multiply(usdPriceOf(exchange, coin), amount));
    return value + usdtOf(userAccount) - start.own + sharedProfit() - money(5000);
  };
  /** Changes the price, and returns the withdrawable and the total profit, and `before`: what the leader has received so far. */
  const stateAfter = (time: number, factor: number) => {
    market.stepCoin('ETH', factor, events.now());
    jump(time);
    return { withdrawable: copy.bot.extractable!(), total: totalProfit(), before: sharedProfit() };
  };
  const takeProfit = () => {
    const balanceBefore = usdtOf(userAccount);
    holdings.act(user, copy.id, 'take_profit', {});
    return usdtOf(userAccount) - balanceBefore;
  };

  const afterRise = stateAfter(10 * day, 1.05);
  expect(afterRise.total).toBeGreaterThan(afterRise.withdrawable);
  // The leader receives 10%.
  expect(takeProfit()).toBe(afterRise.withdrawable - afterRise.withdrawable / 10n);
  expect(sharedProfit()).toBe(afterRise.withdrawable / 10n);

  const afterFall = stateAfter(8 * day, 0.85);
  expect(afterFall.withdrawable).toBeGreaterThan(0n);
  expect(afterFall.total).toBeLessThan(0n);
  // The leader receives nothing while the copy makes a total loss.
  expect(takeProfit()).toBe(afterFall.withdrawable);
  expect(sharedProfit()).toBe(afterFall.before);

  const afterSecondRise = stateAfter(12 * day, 1.3);
  expect(afterSecondRise.total).toBeGreaterThan(afterRise.total);
  takeProfit();
  holdings.act(user, copy.id, 'cancel', { close_sell_model: 'TO_QUOTE' });
  const finalProfit = totalProfit();
  expect(finalProfit).toBeGreaterThan(0n);
  expect(sharedProfit()).toBe(finalProfit / 10n);
  expect(leader.received).toBe(sharedProfit());
  expect(holdings.toWire(copy).hm_order_data.given_share_profit).toBe(formatMoney(sharedProfit()));
  checkBooks(exchange);
});

test('a copy of a futures grid costs its investment only, whatever margin its leader has added', () => {
  const { holdings, ledger } = openExchange().exchange;
  const shared = holdings.allShared().find(({ kind }) => kind.type === 'future_grid_v4')!;
  const leader = holdings.create(user, 'future_grid_v4', {
    ...requestLike(shared, '3000'),
    base: shared.pair.base,
    quote: 'USDT',
    extra_margin: true,
    extra_margin_amount: '200',
  });
  const balance = ledger.balance(`${user}/spot`, 'USDT');
  holdings.create(user, 'future_grid_v4', copyOf(leader, '1000'));
  expect(formatMoney(balance - ledger.balance(`${user}/spot`, 'USDT'))).toBe('1000');
});

test('all running shared bots can be copied', () => {
  const { exchange, jump } = openExchange();
  const { holdings } = exchange;
  const copies = holdings
    .allShared()
    // A copy of a dual investment must also select a current product, which `copyOf` doesn't.
    .filter(({ status, kind }) => status === 'open' && kind.type !== 'dual_auto')
    .map((leader) => holdings.create(user, leader.kind.type, copyOf(leader, '1000')));
  jump(7 * day);
  checkBooks(exchange);
  expect(copies.filter(({ history }) => history.trades.length).length).toBeGreaterThan(copies.length / 2);
  const plan = copies.find(({ kind }) => kind.type === 'enhanced_aip')!;
  // Half of the investment for each of the two coins.
  expect(recordOf(plan).coins).toMatchObject([{ per_volume: '500' }, { per_volume: '500' }]);
  for (const { id } of copies) holdings.act(user, id, 'cancel', { close_sell_model: 'TO_QUOTE' });
  checkBooks(exchange);
});

test('a copy with a fixed amount per strategy keeps it, and one without strategies starts with the next one', () => {
  const { exchange, jump, follow, copy, lead, strategyOf } = openCopy(['martingale'], '1000', {
    follow_type: 'FIX_AMOUNT',
    once_amount: '400',
  });
  // Starts without the leader's current strategy.
  const waiting = follow('1000', { sub_order_ids: [] });
  const transfer = (direction: string, amount: string) =>
    exchange.holdings.act(user, copy.id, 'transfer', { type: 'invest', direction, amount });
  /** For both copies: the investment in running strategies, and the amount available for further ones. */
  const invested = () =>
    [copy, waiting].map((bot) => {
      const { running_order_quote_investment: running, usable_quote_amount: usable } = recordOf(bot);
      return [running, usable];
    });
  jump(day);
  expect(waiting.parts).toEqual([]);
  transfer('in', '100');
  expect(() => transfer('out', '701')).toThrow('at most 700');
  expect(invested()).toEqual([
    // 1000 and the added 100, minus the fixed amount of one strategy.
    ['400', '700'],
    ['0', '1000'],
  ]);
  lead('open_strategy', strategyOf('grid_v5', '5000'));
  expect(invested()).toEqual([
    ['800', '300'],
    // The new strategy has half of the leader's money.
    ['500', '500'],
  ]);
  jump(day);
  checkBooks(exchange);
  for (const { id } of [copy, waiting])
    exchange.holdings.act(user, id, 'cancel', { close_sell_model: 'TO_QUOTE' });
  checkBooks(exchange);
});

test('a copy ends at its own stop-loss, also if that is set later', () => {
  const { exchange, leader, copy, follow, step } = openCopy(['grid_v5'], '2000', {
    loss_stop_amount: '-100',
  });
  const laterCopy = follow('2000', {});
  const { holdings } = exchange;
  const [part] = laterCopy.parts;
  const setStop = (id: string, value: string) =>
    holdings.act(user, id, 'trigger_price', {
      list: [{ type: 'stop-loss', stop_type: 'profit_amount', value }],
    });
  // Only the whole copy can have a stop of its own.
  expect(() => setStop(part!.id, '-100')).toThrow('its leader');
  setStop(laterCopy.id, '-1500');
  // Added money must not count as profit, or the stop at -100 below would not trigger.
  holdings.act(user, laterCopy.id, 'transfer', { type: 'invest', direction: 'in', amount: '1000' });
  step('ETH', 0.97);
  expect(copy.status).toBe('open');
  step('ETH', 0.8);
  expect([leader.status, copy.status, copy.reason, laterCopy.status]).toEqual([
    'open',
    'canceled',
    'loss_stop',
    'open',
  ]);
  setStop(laterCopy.id, '-100');
  // Only lets time pass.
  step('ETH', 1);
  expect([laterCopy.status, laterCopy.reason]).toEqual(['canceled', 'loss_stop']);
  checkBooks(exchange);
});

test('a copy with a stop-loss continues when its leader starts another strategy', () => {
  const { copy, lead, strategyOf, step } = openCopy(['grid_v5'], '2000', { loss_stop_amount: '-100' });
  lead('open_strategy', strategyOf('smart_rebalance', '5000'));
  // Only lets time pass.
  step('ETH', 1);
  expect([copy.status, copy.parts.length]).toEqual(['open', 2]);
});

test('a copy takes over changed settings of its leader, except the investment and what its own size does not allow', () => {
  const { exchange, jump, leader, lead, copy, follow } = openCopy(['grid_v5'], '4000');
  const [strategy] = leader.parts;
  const strategyRecordOf = ({ parts: [part] }: Holding) => recordOf(part!);
  const { top } = strategyRecordOf(copy);
  lead('adjust_params', { top: String(Number(top) * 1.1), row: 25, quote_invest: '500' }, strategy);
  // Half of the copy's 4000, without a part of the 500 that the leader has added.
  expect(strategyRecordOf(copy)).toMatchObject({ row: 25, quote_total_investment: '2000' });
  lead('pause', {}, strategy);
  expect(strategyRecordOf(copy)).toMatchObject({ status: 'paused' });
  lead('resume', {}, strategy);

  const smallCopy = follow('120', {});
  // The investment of the small copy is too low for 150 grid lines.
  lead('adjust_params', { row: 150 }, strategy);
  expect([strategyRecordOf(copy).row, strategyRecordOf(smallCopy).row]).toEqual([150, 25]);
  jump(day);
  checkBooks(exchange);
});

test('hidden settings are not in any response of a copy, and late copies need permission', () => {
  const { exchange } = openExchange();
  const { holdings } = exchange;
  const leader = holdings.allShared().find(({ kind }) => kind.type === 'grid_v5')!;
  holdings.act(leader.userId, leader.id, 'note', { note: 'mine' });
  leader.share!.settings.parameter_hidden = true;
  const request = copyOf(leader, '1000');
  const copy = holdings.create(user, 'grid_v5', request);
  const wire = holdings.toWire(copy);
  // The copy itself runs with the hidden settings: its leader has 30 grid lines.
  expect(recordOf(copy)).toMatchObject({ row: 30 });
  for (const response of [request, wire.hm_order_data])
    for (const name of ['top', 'bottom', 'row', 'per_volume']) expect(response).not.toHaveProperty(name);
  expect(wire.hm_order_data).toMatchObject({ parameter_hidden: true });
  // The leader's note and the name of its bot.
  expect(JSON.stringify([request, wire])).not.toMatch(/mine|Calm waters/);
  // Open orders would reveal the range.
  expect(openOrdersOf(copy)).toEqual([]);

  holdings.act(leader.userId, leader.id, 'cancel', {});
  // Unlike the copy of a `copy_bot`, a copied grid continues without its leader.
  expect(copy.status).toBe('open');
  const copyClosedBot = () => holdings.create(user, 'grid_v5', copyOf(leader, '1000')).status;
  expect(copyClosedBot).toThrow('has ended');
  leader.share!.settings.enable_follow_closed = true;
  expect(copyClosedBot()).toBe('open');
});

test.each(['grid_v5', 'future_grid_v4'])(
  'copies of a %s get the stop-loss that its leader has set since, an amount as a ratio of the investment',
  (type) => {
    const { exchange } = openExchange();
    const { holdings } = exchange;
    const leader = holdings.allShared().find(({ kind, status }) => kind.type === type && status === 'open')!;
    const invested = sumOf(leader.history.invested, ({ amount }) => amount);
    const stop = { type: 'stop-loss', stop_type: 'profit_amount', value: formatMoney(-invested / 2n) };
    holdings.act(leader.userId, leader.id, 'trigger_price', { list: [stop] });
    const copy = holdings.create(user, type, copyOf(leader, '1000'));
    expect(recordOf(copy)).toMatchObject({ loss_stop: '-0.5', loss_stop_type: 'profit_ratio' });
  },
);

test('a copy follows the stops of its leader, an amount as a ratio of the investment', () => {
  const { exchange, leader, copy, lead } = openCopy(['grid_v5'], '1000');
  const [strategy] = leader.parts;
  const stopAfter = (change: JsonObject) => {
    lead('trigger_price', { list: [{ type: 'stop-loss', ...change }] }, strategy);
    const { loss_stop, loss_stop_type } = recordOf(copy.parts[0]!);
    return [loss_stop, loss_stop_type];
  };
  // The strategy has an investment of 5000.
  expect(stopAfter({ stop_type: 'profit_amount', value: '-500' })).toEqual(['-0.1', 'profit_ratio']);
  expect(stopAfter({ stop_type: 'price', value: '100' })).toEqual(['100', 'price']);
  expect(stopAfter({ stop_type: 'price', value: '' })).toEqual(['', 'price']);
  // Spot grids send the list without a name.
  exchange.holdings.act('trader', strategy?.id, 'trigger_price', [{ type: 'stop-loss', price: '90' }]);
  expect(recordOf(copy.parts[0]!).loss_stop).toBe('90');
});
