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

let changes = 0;
/** Each change goes by an id of its own. */
const change = (path: string, body: object) =>
  ask(path, { client_order_id: `change-${(changes += 1)}`, ...body });
const cash = async () => {
  const { bot_account } = await ask('balanceApiHostV2/balances_full');
  const rows: { coin: string; free: string }[] = bot_account.detail[0].list;
  return Number(rows.find(({ coin }) => coin === 'USDT')?.free);
};

test('a published bot is copied by the request that the exchange describes', async () => {
  const {
    data: [leader],
  } = await (await fetch(`${sandbox.origin}/TRADE_HOST/pool/bots?hm_order_type=grid_v5`)).json();
  const wanted = {
    hm_order_type: 'grid_v5',
    copy_hm_order_id: leader.hm_order_id,
    action: 'open',
    amount: '400',
    key_id: '',
    swap_key_id: 'swap_key_id',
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

test('what users want to see of their bots is kept for each kind', async () => {
  const path = 'balanceApiHostV2/bot_customizations';
  await ask(path, { bot_config_future_grid: { funding: true } });
  await ask(path, { bot_config_other: {} });
  expect(await ask(`${path}?hm_order_type=grid_v5`)).toEqual({
    bot_config_future_grid: { funding: true },
    bot_config_other: {},
  });
});
