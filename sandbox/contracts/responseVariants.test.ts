import { afterAll, beforeAll, expect, test } from 'vitest';
import { demoAccount } from '../core/demoAccount';
import { type Sandbox, startSandbox } from '../startSandbox';
import { demoAuthHeaders } from './demoAuthHeaders';

let sandbox: Sandbox;
beforeAll(async () => {
  // Prices stand still, so that two responses can be compared.
  sandbox = await startSandbox({ hasManualClock: true });
});
afterAll(() => sandbox.close());

/** Sends a query. `kind` is the variant of all responses from now on, also of streams. */
const ask = async (kind: string, path: string, query: string) => {
  await sandbox.simulate('responses', { kind });
  const response = await fetch(`${sandbox.origin}/${path}?${query}`, {
    headers: demoAuthHeaders('GET', path),
  });
  return (await response.json()).data;
};
const askRebates = (kind: string) =>
  ask(kind, 'rebateHost/v2/commission/rebates', 'commission_type=rebate&limit=500');

test('changes the format of responses, and restores it', async () => {
  const { rebates, next_page_token } = await askRebates('unchanged');
  expect(next_page_token).toBe('');
  // The cursor of the last page is "0" instead of "".
  expect((await askRebates('lastCursor0')).next_page_token).toBe('0');
  // Decimal texts are sent as numbers.
  expect((await askRebates('swappedTypes')).rebates[0].value).toBe(Number(rebates[0].value));
  expect((await askRebates('empty')).rebates).toEqual([]);
  expect(await askRebates('unchanged')).toEqual({ rebates, next_page_token });
});

const isEmpty = (value: unknown) =>
  value === null ||
  value === '' ||
  /^0(\.0+)?$/.test(String(value)) ||
  (Array.isArray(value) && !value.length);
/** Removes all empty values. */
const withoutEmptyValues = (response: unknown): unknown =>
  JSON.parse(JSON.stringify(response), (_name, value) => (isEmpty(value) ? undefined : value));

test.each([
  ['tradingBotApiHost/orders/', 'status=running'],
  ['futureApiHostV2/account', ''],
  ['futureApiHostV2/orders/active', 'limit=20'],
  ['walletApiHost/transactions/', 'exchange=VIZEDIR2&code=&tx_type=WITHDRAW&start_time=0&version=v2'],
])('%s only changes the notation of empty values', async (path, query) => {
  const originalResponse = await ask('unchanged', path, query);
  // Empty values are sent as null, "" or 0 instead.
  const changedResponse = await ask('emptyNotations', path, query);
  expect(changedResponse).not.toEqual(originalResponse);
  expect(withoutEmptyValues(changedResponse)).toEqual(withoutEmptyValues(originalResponse));
});

test('each connection receives only the changed fields of a bot', async () => {
  // Sends complete records, with which later messages are compared.
  const { results } = await ask(
    'partialUpdates',
    'tradingBotApiHost/orders/',
    'status=running&hm_order_types=grid_v5',
  );
  const { hm_order_id, hm_order_type } = results[0];
  const listen = async () => {
    const messages: unknown[] = [];
    const socket = new WebSocket(
      `${sandbox.origin.replace('http', 'ws')}/TRADE_ORDERS/orders?tk=${demoAccount.awsToken}`,
    );
    socket.addEventListener('message', ({ data }) => messages.push(JSON.parse(String(data))));
    await new Promise((resolve) => socket.addEventListener('open', resolve));
    return { messages, socket };
  };
  // What was sent to the first connection must not count as known to the second one.
  const connections = [await listen(), await listen()];
  const path = `tradingBotApiHost/${hm_order_type}/${hm_order_id}/note/`;
  const body = JSON.stringify({ note: 'for June', client_order_id: 'noted' });
  const headers = { ...demoAuthHeaders('POST', path, body), 'Content-Type': 'application/json' };
  await fetch(`${sandbox.origin}/${path}`, { method: 'POST', headers, body });
  for (const { messages, socket } of connections) {
    await expect.poll(() => messages).toEqual([{ hm_order_id, hm_order_type, note: 'for June' }]);
    socket.close();
  }
});

test('accepts ids that were sent as numbers', async () => {
  const { results } = await ask('numericIds', 'tradingBotApiHost/orders/', 'status=running');
  const { hm_order_id: id, hm_order_type: type } = results.at(-1);
  expect(id).toBeTypeOf('number');
  const bot = await ask('numericIds', `tradingBotApiHost/${type}/${id}/`, '');
  expect(bot.hm_order_id).toBe(id);
});
