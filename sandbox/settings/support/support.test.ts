/*
 * Sends HTTP requests to a running sandbox and checks the help desk's tokens, the maintenance
 * notices and the fields of a few other answers. The tests share one sandbox, so the shifted clock
 * and the disabled tokens of the first test stay in force for the later ones, which don't ask for
 * tokens.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { demoAuthHeaders } from '../../contracts/demoAuthHeaders';
import { hour } from '../../core/spans';
import { type Sandbox, startSandbox } from '../../startSandbox';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
});
afterAll(() => sandbox.close());

const read = async (path: string, headers = {}) =>
  (await fetch(`${sandbox.origin}/${path}`, { headers })).json();
/**
 * The same `path` serves for the headers and the request, as the headers are made for one method
 * and path. Gives `undefined` once tokens are disabled, because `data` is then an empty object.
 */
const readToken = async () => {
  const path = 'accountServiceHost/user/support_chat_token';
  return (await read(path, demoAuthHeaders('GET', path))).data.jwt_token;
};
const registerVisitor = async (visitor: object) => {
  const response = await fetch(`${sandbox.origin}/webHost/help-desk/visitor?key=k`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(visitor),
  });
  return response.json();
};

test('the help desk accepts only unchanged and unexpired tokens of the exchange', async () => {
  const token: string = await readToken();
  const [header, , signature] = token.split('.');
  // Expires far in the future, so only the signature, which was made for other content, can cause
  // the rejection.
  const forgedPayload = Buffer.from('{"name":"Mallory","exp":9999999999}').toString('base64url');
  expect(await registerVisitor({ token })).toMatchObject({
    data: { name: 'Demo', email: 'demo@velkor.test' },
  });
  expect(await registerVisitor({ token: `${header}.${forgedPayload}.${signature}` })).toMatchObject({
    code: 401,
  });
  // Tokens last 600 seconds, so after an hour the signature still matches but `exp` has passed.
  sandbox.clock.shift(hour);
  expect(await registerVisitor({ token })).toMatchObject({ code: 401 });
  await sandbox.simulate('help-desk', { givesTokens: false });
  expect(await readToken()).toBeUndefined();
  // Without a token, visitors enter their data themselves, so it isn't marked as signed.
  await registerVisitor({ name: 'Ann', email: 'ann@velkor.test' });
  // Exactly two entries: the forged and the expired token were refused before anything was stored.
  // Ann's missing phone number became an empty string.
  expect(await read('sandbox/help-desk')).toMatchObject([
    { key: 'k', isSigned: true, visitor: { name: 'Demo' } },
    { isSigned: false, visitor: { name: 'Ann', phone: '' } },
  ]);
});

test('shows a maintenance notice for its location until it is removed', async () => {
  const readNotices = async () => (await read('publicApiHost/maintenance/list')).data.location_map;
  // Location 2 is spot trading.
  await sandbox.simulate('maintenance', { location: 2, content: 'Back at 18:00.' });
  const { 2: firstNotice } = await readNotices();
  await sandbox.simulate('maintenance', { location: 2, content: 'Back at 19:00.' });
  const { 2: secondNotice } = await readNotices();
  expect([firstNotice.content, secondNotice.content]).toEqual(['Back at 18:00.', 'Back at 19:00.']);
  expect(secondNotice.id).not.toBe(firstNotice.id);
  // Removes the notice, as there is no content.
  await sandbox.simulate('maintenance', { location: 2 });
  expect(await readNotices()).not.toHaveProperty('2');
});

// Fields are paths into the JSON: `data.list.0.activity_id` also fails if the list is empty. The
// two JSON files have no `data` envelope around their content.
test.each([
  [
    'activityApiHost/activity-api/common/activity_list?group_id=TradFi&app_lang=en',
    'data.list.0.activity_id',
  ],
  ['CONFIG_HOST/move_us_config.json', 'download_url'],
  ['configHost/red_packet_send_limit_amount.json', 'default.min'],
])('%s returns the expected format', async (path, field) => {
  expect(await read(path)).toHaveProperty(field);
});
