/*
 * Runs copying end to end on a simulated exchange: a shared bot serves as leader, `copyOf` turns
 * it into a request, and `holdings.create` starts the copy from that. The checks then read the
 * ledger, the copy's record and its response, since a setting can be right in one and leak or be
 * missing in another. Tests change their leader in place, so they call `openExchange` for
 * themselves.
 */
import { expect, test } from 'vitest';
import { day } from '../../core/spans';
import { checkBooks, openExchange, user } from '../kinds/forTests';
import { formatMoney, sumOf } from '../money';
import { recordOf } from './bot';
import { requestLike } from './copiedSettings';
import { copyOf } from './copies';
import { openOrdersOf } from './tradeRecords';

test('a copy of a futures grid costs its investment only, whatever margin its leader has added', () => {
  const { holdings, ledger } = openExchange().exchange;
  const shared = holdings.allShared().find(({ kind }) => kind.type === 'future_grid_v4')!;
  // `requestLike` drops the extra margin fields, so they must come after the spread to give this
  // leader 200 on top of its 3000.
  const leader = holdings.create(user, 'future_grid_v4', {
    ...requestLike(shared, '3000'),
    base: shared.pair.base,
    quote: 'USDT',
    extra_margin: true,
    extra_margin_amount: '200',
  });
  // Read only after the leader was created: the same user pays for both bots, and an earlier
  // balance would include the leader's cost.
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
  // `plansFor` splits the investment by the leader's volumes per purchase: with two equal volumes
  // v, each coin gets 1000 * v / 2v = 500.
  const plan = copies.find(({ kind }) => kind.type === 'enhanced_aip')!;
  // Half of the investment for each of the two coins.
  expect(recordOf(plan).coins).toMatchObject([{ per_volume: '500' }, { per_volume: '500' }]);
  for (const { id } of copies) holdings.act(user, id, 'cancel', { close_sell_model: 'TO_QUOTE' });
  checkBooks(exchange);
});

test('hidden settings are not in any response of a copy, and late copies need permission', () => {
  const { exchange } = openExchange();
  const { holdings } = exchange;
  const leader = holdings.allShared().find(({ kind }) => kind.type === 'grid_v5')!;
  holdings.act(leader.userId, leader.id, 'note', { note: 'mine' });
  // Must be set before `copyOf`, which removes the parameters from the request depending on the
  // leader's settings at that time.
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
  // A function, as `toThrow` has to make the call itself, and the same copy is tried again once
  // the setting has changed.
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
    // This stop is in the leader's record, not in its request, so `currentSettings` has to pick it
    // up there. For a leader with 2000 invested, the level is -1000, and `copiedStopOf` turns it
    // into -1000 / 2000 = -0.5.
    holdings.act(leader.userId, leader.id, 'trigger_price', { list: [stop] });
    const copy = holdings.create(user, type, copyOf(leader, '1000'));
    expect(recordOf(copy)).toMatchObject({ loss_stop: '-0.5', loss_stop_type: 'profit_ratio' });
  },
);
