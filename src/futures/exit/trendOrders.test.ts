/*
 * Runs the order-at-a-line calls against a local Fastify server instead of the exchange. The
 * server's only state is `status`: the delete route changes it and the `opening` route reports it,
 * so the test sees a cancellation by listing the orders again.
 */
import fastify, { type FastifyInstance } from 'fastify';
import { firstValueFrom, of } from 'rxjs';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { lendForTests } from '@/network/dependency/lendForTests';
import { demoAccount } from '../../../sandbox/core/demoAccount';
import { cancelTrendsOrder, getActiveTrends, getTrendOrder, isTrendOrderRunning } from './trendOrders';

const path = '/futureApiHostV2/smart_trigger/draw_line_order/';
const order = { hm_order_id: '5', base: 'BTC.PERP', quote: 'USDT', side: 'SELL', monitor_type: 'LESS_EQUAL' };

let server: FastifyInstance;
let status: string;
beforeEach(async () => {
  status = 'waiting';
  server = fastify();
  // Accepts a JSON content type without parsing the body. Fastify's own parser would refuse an
  // empty body sent with that type, before the route runs.
  server.addContentTypeParser('application/json', (_request, _body, done) => done(null));
  server.get(`${path}opening`, () => ({ code: 0, data: { items: [{ ...order, status }] } }));
  server.get(`${path}:id`, () => ({ code: 0, data: {} }));
  server.delete<{ Querystring: Record<string, string> }>(path, ({ query }) => {
    // A `reason_by` that is left out is undefined and fails here too: the parameter has to be
    // sent, though empty.
    if (query.hm_order_id !== '5' || query.reason_by !== '') return { code: -1, message: 'no such order' };
    status = 'canceled';
    return { code: 0, data: {} };
  });
  lendForTests(await server.listen({ host: '127.0.0.1', port: 0 }), {
    getTradingToken: () => of(demoAccount),
  });
});
afterEach(() => server.close());

test('orders at a line are read and cancelled', async () => {
  const open = async () => (await firstValueFrom(getActiveTrends({ page_size: 100 }))).rows;
  expect(await open()).toMatchObject([{ symbol: 'BTC.PERP/USDT', side: 'SELL', status: 'waiting' }]);
  // The `:id` route answers with success and an empty object, which has to be read as no order.
  expect(await firstValueFrom(getTrendOrder('6'))).toBeUndefined();
  expect(await cancelTrendsOrder('5', () => {})).toMatchObject({ end: 'accepted' });
  const [cancelled] = await open();
  expect(isTrendOrderRunning(cancelled?.status)).toBe(false);
});
