/*
 * Switches one shared sandbox between kinds of answers and checks what its HTTP routes then
 * return. Each request sets its kind first, so no test depends on the kind an earlier one left
 * behind.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Sandbox, startSandbox } from '../startSandbox';
import { demoProof } from './demoProof';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
});
afterAll(() => sandbox.close());

const ask = async (kind: string, path: string, query: string) => {
  await sandbox.turn('answers', { kind });
  const reply = await fetch(`${sandbox.origin}/${path}?${query}`, { headers: demoProof('GET', path) });
  return (await reply.json()).data;
};
const askRebates = (kind: string) =>
  ask(kind, 'rebateHost/v2/commission/rebates', 'commission_type=rebate&limit=500');

test('servers answer in another way, and as ever again', async () => {
  const { rebates, next_page_token } = await askRebates('asEver');
  expect(next_page_token).toBe('');
  // An empty cursor counts as the end because Number('') is 0, so this kind puts '0' in its place.
  expect((await askRebates('endsWith0')).next_page_token).toBe('0');
  expect((await askRebates('swapped')).rebates[0].value).toBe(Number(rebates[0].value));
  expect((await askRebates('empty')).rebates).toEqual([]);
  expect(await askRebates('asEver')).toEqual({ rebates, next_page_token });
});

test('who is told numbers as ids can ask by them', async () => {
  const { results } = await ask('numberIds', 'tradingBotApiHost/orders/', 'status=running');
  const { hm_order_id: id, hm_order_type: type } = results.at(-1);
  expect(id).toBeTypeOf('number');
  // The number goes into the path as digits; the sandbox turns it back into the original id if it
  // had to make one up.
  const bot = await ask('numberIds', `tradingBotApiHost/${type}/${id}/`, '');
  expect(bot.hm_order_id).toBe(id);
});
