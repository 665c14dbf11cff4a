import { afterAll, beforeAll, expect, test } from 'vitest';
import { demoAuthHeaders } from '../../contracts/demoAuthHeaders';
import { type Sandbox, startSandbox } from '../../startSandbox';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
});
afterAll(() => sandbox.close());

const ask = async (path: string, body?: object) => {
  const response = await fetch(`${sandbox.origin}/${path}`, {
    method: body ? 'POST' : 'GET',
    headers: { ...demoAuthHeaders(body ? 'POST' : 'GET', path), 'Content-Type': 'application/json' },
    body: body && JSON.stringify(body),
  });
  const { data } = await response.json();
  return data;
};

let changes = 0;
/** Sends a change with a new id. */
const change = (path: string, body: object) =>
  ask(path, { client_order_id: `change-${(changes += 1)}`, ...body });
const freeUsdt = async () => {
  const { bot_account } = await ask('balanceApiHostV2/balances_full');
  // The first group contains the spot coins.
  const rows: { coin: string; free: string }[] = bot_account.detail[0].list;
  return Number(rows.find(({ coin }) => coin === 'USDT')?.free);
};

test('a bot can be copied with the request that the server prepares', async () => {
  const {
    data: [leader],
  } = await (await fetch(`${sandbox.origin}/TRADE_HOST/pool/bots?hm_order_type=grid_v5`)).json();
  const actionRequest = {
    hm_order_type: 'grid_v5',
    copy_hm_order_id: leader.hm_order_id,
    action: 'open',
    amount: '400',
    // The app also sends these fields, but they are not used.
    key_id: '',
    swap_key_id: 'swap_key_id',
    keyInfo: {},
  };
  const { path, payload } = await ask('kolTApi/order_action', actionRequest);
  const balanceBefore = await freeUsdt();
  const { hm_order_id } = await change(`kolTApi${path}`, payload);
  expect((await freeUsdt()) - balanceBefore).toBeCloseTo(-400, 6);
  const { results } = await ask(
    `kolTApi/copy_trade_list?hm_order_id=${leader.hm_order_id}&hm_order_type=grid_v5`,
  );
  const copyRecord = {
    hm_order_id,
    hm_order_type: 'grid_v5',
    copy_type: 'copy_trade',
    copy_from: leader.hm_order_id,
  };
  expect(results[0]).toMatchObject(copyRecord);
  const { list } = await ask(`kolFApi/order_feed_list?hm_order_id=${leader.hm_order_id}`);
  // The latest action is the new copy, the first one the creation of the leader's bot.
  expect([list[0].action, list.at(-1).action]).toEqual(['open', 'create']);
});

test('users of copies are notified when the leader moves money or ends the bot', async () => {
  const listCopies = async (): Promise<{ hm_order_id: string; hm_order_type: string }[]> => {
    const { results } = await ask('tradingBotApiHost/orders/?status=running&copy_type=copy_trade');
    // Leaves out groups of bots, which the server adds to any list that isn't filtered by type or pair.
    return results.filter(({ copy_type }: { copy_type?: string }) => copy_type === 'copy_trade');
  };
  const order_list = (await listCopies()).map(({ hm_order_id, hm_order_type }) => ({
    hm_order_id,
    hm_order_type,
  }));
  /** Simulates what a leader does with a bot. */
  const lead = async (nickname: string, does: string, amount?: string) => {
    const response = await sandbox.simulate('bots/lead', { nickname, does, amount });
    expect(await response.json()).toMatchObject({ code: 0 });
    await sandbox.simulate('clock', { shift: 1000 });
  };
  const notifications = async () => {
    const notices = await ask('kolTApi/order_notification_list', { order_list });
    return order_list.flatMap(({ hm_order_id: id, hm_order_type: type }) =>
      notices[id] ? [[type, notices[id]]] : [],
    );
  };
  const time = expect.any(Number);
  // Part of the initial history: Oskar Steps has withdrawn 400 of 3400, and another leader has ended a bot.
  const withdrawal = { invest_out: { amount: '400', quote_investment: '3000', update_time: time } };
  const leaderLeft = { close: { update_time: time } };
  expect(await notifications()).toEqual(
    expect.arrayContaining([
      ['copy_bot', withdrawal],
      ['grid_v5', leaderLeft],
    ]),
  );
  await lead('Oskar Steps', 'add', '200');
  await lead('Theo Signal', 'close');
  expect(await notifications()).toEqual(
    expect.arrayContaining([
      [
        'copy_bot',
        { ...withdrawal, invest_in: { amount: '200', quote_investment: '3200', update_time: time } },
      ],
      ['smart_copy', leaderLeft],
    ]),
  );
  await lead('Oskar Steps', 'close');
  // Copies of the type `copy_bot` end together with the leader's bot, so there is no notification.
  expect((await notifications()).map(([type]) => type)).not.toContain('copy_bot');
  // All other copies keep running.
  expect((await listCopies()).map(({ hm_order_type }) => hm_order_type).toSorted()).toEqual(
    order_list
      .map(({ hm_order_type }) => hm_order_type)
      .filter((type) => type !== 'copy_bot')
      .toSorted(),
  );
});

test('stores the displayed figures for each bot type separately', async () => {
  const path = 'balanceApiHostV2/bot_customizations';
  await ask(path, { bot_config_future_grid: { funding: true } });
  await ask(path, { bot_config_other: {} });
  // The type is required, but the response contains the settings of all types.
  expect(await ask(`${path}?hm_order_type=grid_v5`)).toEqual({
    bot_config_future_grid: { funding: true },
    bot_config_other: {},
  });
});
