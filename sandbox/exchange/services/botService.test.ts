import { afterAll, beforeAll, expect, test } from 'vitest';
import { demoProof } from '../../contracts/demoProof';
import { type Sandbox, startSandbox } from '../../startSandbox';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
});
afterAll(() => sandbox.close());

const ask = async (path: string, body?: object) => {
  const response = await fetch(`${sandbox.origin}/${path}`, {
    method: body ? 'POST' : 'GET',
    headers: { ...demoProof(body ? 'POST' : 'GET', path), 'Content-Type': 'application/json' },
    body: body && JSON.stringify(body),
  });
  const { data } = await response.json();
  return data;
};

test('bots that have ended are not counted', async () => {
  const counts = await ask('tradingBotApiHost/orders/statistical/quantity/');
  expect(counts).toContainEqual({ hm_order_type: 'martingale', num: 1 });
  expect(counts).toContainEqual({ hm_order_type: 'future_hedge_grid', num: 1 });
});

test('the older service lists changes of a grid as they came, the newer one in pages from the latest', async () => {
  const { results } = await ask('tradingBotApiHost/orders/?hm_order_type=grid_v5&base=BTC');
  const grid = `grid_v5/${results[0].hm_order_id}`;
  for (const amount of ['100', '200'])
    await ask(`tradingBotApiHost/${grid}/transfer/`, {
      client_order_id: amount,
      type: 'investment',
      direction: 'in',
      amount,
    });

  const amounts = (list: { invest_amount: string }[]) => list.map(({ invest_amount }) => invest_amount);
  expect(amounts(await ask(`TRADE_HOST/orders/${grid}/adjust_record_list/`))).toEqual(['100', '200']);
  const page = await ask(`tradingBotApiHost/${grid}/adjust_record_list/`);
  expect(amounts(page.results)).toEqual(['200', '100']);
});

let changes = 0;
/** Each change goes by an id of its own. */
const change = (path: string, body: object) =>
  ask(path, { client_order_id: `change-${(changes += 1)}`, ...body });
const cash = async () => {
  const { bot_account } = await ask('balanceApiHostV2/balances_full');
  const rows: { coin: string; free: string }[] = bot_account.detail[0].list;
  return Number(rows.find(({ coin }) => coin === 'USDT')?.free);
};
const botsOf = async (query: string) =>
  (await ask(`tradingBotApiHost/orders/?status=running&${query}`)).results;

test('a check stands beside its change, for questions with a query and with a body', async () => {
  const [grid] = await botsOf('hm_order_type=future_grid_v4&base=ETH.PERP');
  const path = `tradingBotApiHost/future_grid_v4/${grid.hm_order_id}`;
  const told = await ask(`${path}/reduce_check/?amount=0.05&skip_loss_check=false`);
  expect(told).toMatchObject({ check_result: true });
  // All that doesn't go with the price.
  const { estimate_investment, max_amount } = told;
  expect(await ask(`${path}/reduce_check/`, { amount: '0.05' })).toMatchObject({
    estimate_investment,
    max_amount,
  });
  const before = await cash();
  await change(`${path}/reduce/`, { amount: '0.05' });
  expect((await cash()) - before).toBeCloseTo(Number(told.estimate_return), 1);
});

test('a group stands in the list for its bots until it is given up', async () => {
  const members = (await botsOf('hm_order_type=grid_v5')).slice(0, 2);
  const { group_id } = await change('tradingBotApiHost/order_group/', { name: 'Both', order_list: members });
  const listed = async () =>
    (await botsOf('limit=100')).map(({ hm_order_id }: { hm_order_id: string }) => hm_order_id);
  const ids = members.map(({ hm_order_id }: { hm_order_id: string }) => hm_order_id);
  expect(await listed()).toContain(group_id);
  for (const id of ids) expect(await listed()).not.toContain(id);
  const { results } = await ask(`tradingBotApiHost/order_group/${group_id}/orders/`);
  expect(results).toHaveLength(2);
  await change(`tradingBotApiHost/order_group/${group_id}/dissolve/`, {});
  expect(await listed()).toEqual(expect.arrayContaining(ids));
});

test('a published bot is copied by the request that the exchange describes', async () => {
  const [leader] = await ask('TRADE_HOST/pool/bots?hm_order_type=grid_v5');
  const wanted = {
    hm_order_type: 'grid_v5',
    copy_hm_order_id: leader.hm_order_id,
    action: 'open',
    amount: '400',
  };
  const { path, payload } = await ask('kolTApi/order_action', wanted);
  const before = await cash();
  const { hm_order_id } = await change(`kolTApi${path}`, payload);
  expect((await cash()) - before).toBeCloseTo(-400, 6);
  const { results } = await ask(
    `kolTApi/copy_trade_list?hm_order_id=${leader.hm_order_id}&hm_order_type=grid_v5`,
  );
  const own = {
    hm_order_id,
    hm_order_type: 'grid_v5',
    copy_type: 'copy_trade',
    copy_from: leader.hm_order_id,
  };
  expect(results[0]).toMatchObject(own);
  const { list } = await ask(`kolFApi/order_feed_list?hm_order_id=${leader.hm_order_id}`);
  expect([list[0].action, list.at(-1).action]).toEqual(['open', 'create']);
});

test.each([
  ['success', -100],
  ['error', 0],
])('a transfer that takes its time ends as %s', async (end, moved) => {
  const [grid] = await botsOf('hm_order_type=grid_v5&base=BTC');
  const path = `tradingBotApiHost/grid_v5/${grid.hm_order_id}/transfer/`;
  await ask('sandbox/bots/transfer', { delay: 3000, end });
  const before = await cash();
  const { transfer_id } = await change(path, { type: 'investment', direction: 'in', amount: '100' });
  const state = async () => (await ask(path)).results.slice(0, 2);
  expect(await state()).toMatchObject([{ transfer_id, status: 'pending' }, {}]);
  expect(await cash()).toBe(before);
  sandbox.clock.shift(4000);
  expect(await state()).toMatchObject([{ transfer_id, status: end }, {}]);
  expect((await cash()) - before).toBeCloseTo(moved, 6);
});

test('what users want to see of their bots is kept for each kind', async () => {
  const path = 'balanceApiHostV2/bot_customizations';
  await ask(path, { bot_config_future_grid: { funding: true } });
  await ask(path, { bot_config_other: {} });
  expect(await ask(`${path}?hm_order_type=grid_v5`)).toEqual({
    bot_config_future_grid: { funding: true },
    bot_config_other: {},
  });
});

test('a bonus pays for a whole futures grid, goes back when that ends, and is used once', async () => {
  const { future_grid_bonus_list } = await ask('tradingBotApiHost/bonus/');
  const [{ bonus_id }] = future_grid_bonus_list;
  const [option] = (await ask('tradingBotApiHost/future_grid_v4/ai_strategy/?base=ETH.PERP&quote=USDT'))[0]
    .options;
  const grid = {
    base: 'ETH.PERP',
    quote: 'USDT',
    trend: 'long',
    grid_type: 'arithmetic',
    leverage: '5',
    bonus_id,
    top: option.high,
    bottom: option.low,
    row: option.grid_count,
    quote_investment: '50',
  };
  const create = (body: object) => change('tradingBotApiHost/future_grid_v4/', body);
  const before = await cash();
  expect(await create({ ...grid, quote_investment: '60' })).toEqual({});
  const { hm_order_id } = await create(grid);
  expect(await cash()).toBe(before);
  const path = `tradingBotApiHost/future_grid_v4/${hm_order_id}`;
  // Nothing of it can leave before it ends.
  await change(`${path}/transfer/`, { type: 'margin', direction: 'out', amount: '10' });
  await change(`${path}/cancel/`, {});
  expect(await cash()).toBe(before);
  expect(await create(grid)).toEqual({});
  expect(await cash()).toBe(before);
});
