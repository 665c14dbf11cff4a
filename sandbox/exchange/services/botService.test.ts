import { afterAll, beforeAll, expect, test } from 'vitest';
import { demoAccount } from '../../core/demoAccount';
import { type Sandbox, startSandbox } from '../../startSandbox';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
});
afterAll(() => sandbox.close());

const ask = async (path: string, body?: object) => {
  const response = await fetch(`${sandbox.origin}/${path}`, {
    method: body ? 'POST' : 'GET',
    headers: { Authorization: `Bearer ${demoAccount.awsToken}`, 'Content-Type': 'application/json' },
    body: body && JSON.stringify(body),
  });
  const { data } = await response.json();
  return data;
};

test('bots that have ended are not counted', async () => {
  const counts = await ask('tradingBotApiHost/orders/statistical/quantity/');
  expect(counts).toContainEqual({ hm_order_type: 'martingale', num: 1 });
  expect(counts).not.toContainEqual(expect.objectContaining({ hm_order_type: 'gridV4' }));
});

test('the older service lists changes of a grid as they came, the newer one in pages from the latest', async () => {
  const { results } = await ask('tradingBotApiHost/orders/?hm_order_type=grid_v5');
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
