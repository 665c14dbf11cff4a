import { expect, test } from 'vitest';
import { day } from '../../../core/spans';
import type { JsonObject } from '../../../market/wire';
import type { Holding } from '../../bots/bot';
import { requestLike } from '../../bots/copiedSettings';
import { houseAccount } from '../../ledger';
import { formatMoney, money } from '../../money';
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
  const openOtherCopy = (investment: string, settings: JsonObject) =>
    holdings.create(user, 'copy_bot', { copy_from: leader.id, quote_investment: investment, ...settings });
  const copy = openOtherCopy(quote_investment, copySettings);
  return {
    exchange,
    jump,
    leader,
    copy,
    openOtherCopy,
    strategyOf,
    /** Acts on the leader's bot, or one of its parts. */
    actAsLeader: (action: string, body: JsonObject = {}, bot: Holding = leader) =>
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
  const { exchange, jump, leader, copy, actAsLeader } = openCopy(types, '2000');
  expect(copy.parts.map((part) => [part.kind.type, ...investedIn(part)])).toEqual([
    ['grid_v5', '1000'],
    ['martingale', '1000'],
  ]);
  jump(10 * day);
  checkBooks(exchange);
  // Both strategies of the copy have traded.
  expect(copy.parts.filter(({ history }) => history.trades.length)).toHaveLength(2);
  const [first] = leader.parts;
  actAsLeader('cancel', { close_sell_model: 'TO_QUOTE' }, first);
  expect(copy.parts.map(({ status }) => status)).toEqual(['canceled', 'open']);
  actAsLeader('cancel', { close_sell_model: 'TO_QUOTE' });
  // "follow_kol": the copy has ended because its leader has.
  expect([leader.status, copy.status, copy.reason]).toEqual(['canceled', 'canceled', 'follow_kol']);
  checkBooks(exchange);
});

test('a copy with a fixed amount per strategy keeps it, and one without strategies starts with the next one', () => {
  const { exchange, jump, openOtherCopy, copy, actAsLeader, strategyOf } = openCopy(['martingale'], '1000', {
    follow_type: 'FIX_AMOUNT',
    once_amount: '400',
  });
  // Starts without the leader's current strategy.
  const waiting = openOtherCopy('1000', { sub_order_ids: [] });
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
  actAsLeader('open_strategy', strategyOf('grid_v5', '5000'));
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
  const { exchange, leader, copy, openOtherCopy, step } = openCopy(['grid_v5'], '2000', {
    loss_stop_amount: '-100',
  });
  const laterCopy = openOtherCopy('2000', {});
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
  const { copy, actAsLeader, strategyOf, step } = openCopy(['grid_v5'], '2000', { loss_stop_amount: '-100' });
  actAsLeader('open_strategy', strategyOf('smart_rebalance', '5000'));
  // Only lets time pass.
  step('ETH', 1);
  expect([copy.status, copy.parts.length]).toEqual(['open', 2]);
});

test('a copy takes over changed settings of its leader, except the investment and what its own size does not allow', () => {
  const { exchange, jump, leader, actAsLeader, copy, openOtherCopy } = openCopy(['grid_v5'], '4000');
  const [strategy] = leader.parts;
  const strategyRecordOf = ({ parts: [part] }: Holding) => recordOf(part!);
  const { top } = strategyRecordOf(copy);
  actAsLeader('adjust_params', { top: String(Number(top) * 1.1), row: 25, quote_invest: '500' }, strategy);
  // Half of the copy's 4000, without a part of the 500 that the leader has added.
  expect(strategyRecordOf(copy)).toMatchObject({ row: 25, quote_total_investment: '2000' });
  actAsLeader('pause', {}, strategy);
  expect(strategyRecordOf(copy)).toMatchObject({ status: 'paused' });
  actAsLeader('resume', {}, strategy);

  const smallCopy = openOtherCopy('120', {});
  // The investment of the small copy is too low for 150 grid lines.
  actAsLeader('adjust_params', { row: 150 }, strategy);
  expect([strategyRecordOf(copy).row, strategyRecordOf(smallCopy).row]).toEqual([150, 25]);
  jump(day);
  checkBooks(exchange);
});

test('a copy follows the stops of its leader, an amount as a ratio of the investment', () => {
  const { exchange, leader, copy, actAsLeader } = openCopy(['grid_v5'], '1000');
  const [strategy] = leader.parts;
  const stopAfter = (change: JsonObject) => {
    actAsLeader('trigger_price', { list: [{ type: 'stop-loss', ...change }] }, strategy);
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
