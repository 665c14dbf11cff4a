/*
 * Places a market order over HTTP in a fresh sandbox and checks the balance message that the order
 * stream then pushes against the contract of that stream. The socket has to be ready before the
 * order is sent, or the push could be missed.
 */
import { expect, test } from 'vitest';
import { demoAccount } from '../core/demoAccount';
import type { JsonObject } from '../market/wire';
import { startSandbox } from '../startSandbox';
import { demoAuthHeaders } from './demoAuthHeaders';
import { findContract } from './findContract';
import { findFaults } from './findFaults';

test('an update of a position matches its definition', async () => {
  // Date.UTC counts months from 0, so 5 is June.
  const sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  const stream = 'TRADE_ORDERS/stream';
  const socket = new WebSocket(
    `${sandbox.origin.replace('http', 'ws')}/${stream}?tk=${demoAccount.awsToken}`,
  );
  const messages: JsonObject[] = [];
  socket.addEventListener('message', ({ data }) => messages.push(JSON.parse(String(data)) as JsonObject));
  // The server sends a first message when the connection is ready.
  await expect.poll(() => messages.length).toBeGreaterThan(0);

  const path = 'futureApiHostV2/apis/fapi/v2/order';
  const order = {
    accountType: 'trader',
    symbol: 'BTC.PERP/USDT',
    type: 'MARKET',
    side: 'BUY',
    position_side: 'BOTH',
    spending: '5000',
    confirmed_sensitive: true,
    txn_id: '',
    client_order_id: 'pushed',
  };
  // The headers are made from the same text that is sent, so the two can't differ.
  const body = JSON.stringify(order);
  await fetch(`${sandbox.origin}/${path}`, {
    method: 'POST',
    headers: { ...demoAuthHeaders('POST', path, body), 'Content-Type': 'application/json' },
    body,
  });
  // Changed positions are sent with the balances of the futures account.
  const findUpdate = () =>
    messages.find(({ data }) => (data as JsonObject | undefined)?.account_type === 'trader');
  // The push may arrive after the HTTP response, so this repeats the search until it finds one.
  await expect.poll(findUpdate).toBeDefined();
  const contract = findContract(`SOCKET ${stream}#balance`);
  expect(contract).toBeDefined();
  // "the server" is the sender, which descriptions of faults start with.
  expect(findFaults(contract?.serverMessages, findUpdate(), 'the server')).toEqual([]);
  socket.close();
  await sandbox.close();
});
