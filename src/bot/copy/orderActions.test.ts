import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { executeOrder } from './orderActions';

/**
 * HTTP method of the action. The server's first response names the request that executes the action, with its method, path and
 * payload.
 */
let method = '';
const executed: string[] = [];
const server = createServer((request, response) => {
  const { pathname, searchParams } = new URL(request.url ?? '', 'http://servers');
  response.setHeader('content-type', 'application/json');
  if (request.method === 'OPTIONS') return void response.end();
  if (!pathname.endsWith('/run')) {
    const data = { method, path: '/order_action/run', payload: { hm_order_id: '7' } };
    return void response.end(JSON.stringify({ code: 0, data }));
  }
  let body = '';
  request.on('data', (part) => (body += String(part)));
  request.on('end', () => {
    const id = searchParams.get('hm_order_id') ?? JSON.parse(body || '{}').hm_order_id;
    executed.push(`${request.method} ${id}`);
    response.end(JSON.stringify({ code: 0, data: { hm_order_id: '8' } }));
  });
});
beforeAll(async () => {
  await new Promise<void>((resolve) => void server.listen(0, '127.0.0.1', resolve));
  setDependenciesForTests(`http://127.0.0.1:${(server.address() as AddressInfo).port}`, signedIn);
});
afterAll(() => void server.close());

test.each([
  ['POST', 'done', ['POST 7']],
  ['GET', 'done', ['GET 7']],
  ['DELETE', 'done', ['DELETE 7']],
  // The app doesn't accept this method. The message is the id of a text, as no texts are loaded.
  ['PUT', 'copy_unknown', []],
])('executes an action with the method %s once, or rejects it', async (name, expected, requests) => {
  method = name;
  executed.length = 0;
  const order = { hm_order_type: 'grid_v5', copy_hm_order_id: '1', amount: '100' };
  // The second argument is the id of the request.
  const end = firstValueFrom(executeOrder(order, 'once'));
  expect(
    await end.then(
      () => 'done',
      ({ message }) => message,
    ),
  ).toBe(expected);
  expect(executed).toEqual(requests);
});
