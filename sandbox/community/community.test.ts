import { afterAll, beforeAll, expect, test } from 'vitest';
import { demoAuthHeaders } from '../contracts/demoAuthHeaders';
import { type Sandbox, startSandbox } from '../startSandbox';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
});
afterAll(() => sandbox.close());

/** Reads data without signing in. Paths start with the name of a host, such as `kolApiHost`. */
const read = async (path: string) => (await (await fetch(`${sandbox.origin}/${path}`)).json()).data;
/** Sends a request of the demo user. */
const ask = async (method: 'GET' | 'POST' | 'DELETE', path: string, fields: Record<string, unknown> = {}) => {
  const query = new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, String(value)]));
  const address = method === 'POST' || !query.size ? path : `${path}?${query}`;
  const response = await fetch(`${sandbox.origin}/${address}`, {
    method,
    headers: { ...demoAuthHeaders(method, address), 'Content-Type': 'application/json' },
    ...(method === 'POST' && { body: JSON.stringify(fields) }),
  });
  return response.json();
};
const postTarget = { obj_id: 'post1', obj_type: 'COMMUNITY_CONTENT' };
const comments = async () =>
  (await ask('GET', 'kolCApi/comment_list', { ...postTarget, page: 1, page_size: 20 })).data;
const comment = (content: string) => ask('POST', 'kolCApi/comment', { ...postTarget, content });

test('counts a repeated like once and marks it only for its user', async () => {
  const contentQuery = { content_type: 'kol_content_info', content_id: 'post1' };
  const post = async () => (await ask('GET', 'kolApiHost/content', contentQuery)).data;
  // The same post as `postTarget`: requests for likes name its id differently.
  const target = { feed_id: 'post1', obj_type: 'COMMUNITY_CONTENT' };
  const { like_num, is_like } = await post();
  expect(is_like).toBe(false);
  await ask('POST', 'kolFApi/order_feed_like', target);
  await ask('POST', 'kolFApi/order_feed_like', target);
  expect(await post()).toMatchObject({ is_like: true, like_num: like_num + 1 });
  const { results } = await read('kolApiHost/content_list?limit=50&type=find&query_langs=en');
  const listedPosts = results.map(({ result }: { result: object }) => result);
  expect(listedPosts).toContainEqual(
    expect.objectContaining({ content_id: 'post1', is_like: false, like_num: like_num + 1 }),
  );
  await ask('DELETE', 'kolFApi/order_feed_like', target);
  expect(await post()).toMatchObject({ is_like: false, like_num });
});

test('users delete their own texts, moderators also those of others, and frozen users cannot write', async () => {
  /** `isStrict`: also deletes the author's other comments and stops the author from writing. */
  const remove = (comment_id: string, isStrict = false) =>
    ask('DELETE', 'kolCApi/comment', { comment_id, del_user_comment: isStrict, frozen_comment: isStrict });
  const ownCommentId = (await comment('Thank you')).data.comment_id;
  // The newest comment, which is listed first, is the user's own.
  const [, otherComment] = (await comments()).list;
  expect(await remove(otherComment.comment_id)).toMatchObject({ code: 403 });
  // Makes the user a moderator who can delete texts, but not with the strict option.
  await sandbox.simulate('community/standing', { rights: ['feed_delete'] });
  expect(await remove(otherComment.comment_id, true)).toMatchObject({ code: 403 });
  expect(await remove(otherComment.comment_id)).toMatchObject({ code: 0 });
  expect(await remove(ownCommentId, true)).toMatchObject({ code: 403 });
  expect(await remove(ownCommentId)).toMatchObject({ code: 0 });
  // It has already been deleted.
  expect(await remove(ownCommentId)).toMatchObject({ code: 50001300 });
  const signals = async (): Promise<string[]> =>
    (await read('kolApiHost/content_list?limit=50&type=find&query_langs=en')).results
      .filter(({ type }: { type: string }) => type === 'follow_signal_info')
      .map(({ result }: { result: { content_id: string } }) => result.content_id);
  const [feed_id] = await signals();
  expect(feed_id).toBeDefined();
  const deletion = { feed_id, obj_type: 'COMMUNITY_CONTENT', del_user_comment: false, frozen_comment: false };
  expect(await ask('DELETE', 'kolFApi/order_feed', deletion)).toMatchObject({ code: 0 });
  expect(await signals()).not.toContain(feed_id);
  await sandbox.simulate('community/standing', { isFrozen: true });
  expect(await comment('Once more')).toMatchObject({ code: 40300923 });
  await sandbox.simulate('community/standing', { isFrozen: false, rights: [] });
});

test('rejects comments that are too long, forbidden or too frequent', async () => {
  expect(await comment('x'.repeat(501))).toMatchObject({ code: 40300924 });
  expect(await comment('Guaranteed profit!')).toMatchObject({ code: 40300926 });
  const codes = [];
  // Five texts a minute are allowed.
  for (const text of ['1', '2', '3', '4', '5', '6']) codes.push((await comment(text)).code);
  expect(codes.at(-1)).toBe(40300920);
});

test('posts accept only uploaded pictures and bots of their author', async () => {
  // Two minutes later, the limit of five texts a minute no longer applies.
  sandbox.clock.shift(120_000);
  const publish = (fields: object) => ask('POST', 'kolApiHost/content', { content: 'Look', ...fields });
  expect((await publish({ image: 'https://elsewhere.example/who-reads.png' })).code).toBe(-1);
  // The first bytes of a JPEG file.
  const { url } = (await ask('POST', 'kolApiHost/image', { image: '/9j/4AAQ' })).data;
  expect((await publish({ image: url })).code).toBe(0);
  const bot = { pairs: [{ base: 'ETH', quote: 'USDT' }], order_type: 'grid_v5' };
  // A bot of another user.
  const { hm_order_id } = await read('TRADE_HOST/orders/order_share/leader1');
  expect((await publish({ order_params: { ...bot, order_id: hm_order_id } })).code).toBe(-1);
});

test('replaces all settings of a share and returns the inviter with the shared bot', async () => {
  const { results } = (await ask('GET', 'tradingBotApiHost/orders/', { status: 'running' })).data;
  const bot = results.find(
    // A spot grid that is not a copy.
    (candidate: Record<string, unknown>) => candidate.hm_order_type === 'grid_v5' && !candidate.copy_type,
  );
  const botKey = { hm_order_id: bot.hm_order_id, hm_order_type: 'grid_v5' };
  const readSettings = async () =>
    (await ask('GET', 'kolFApi/fetch_or_create_trading_bot_order_v2', botKey)).data;
  // The response misspells the name of `share_ratio`.
  const { unique_id, shared_ration: share_ratio, ...settings } = await readSettings();
  const newSettings = {
    ...botKey,
    ...settings,
    share_ratio,
    parameter_hidden: true,
    extra_data: { since: 1 },
  };
  await ask('POST', 'kolFApi/trading_bot_order', { ...newSettings, client_order_id: 'share 1' });
  expect(await readSettings()).toMatchObject({ parameter_hidden: true, extra_data: { since: 1 } });
  const shared = await read(`TRADE_HOST/orders/order_share/${unique_id}`);
  // The demo user's invitation code and id.
  expect(shared).toMatchObject({ share_code: 'V10000001', user_id: '10000001' });
  // `top` is the upper price limit of the grid, one of the hidden parameters.
  expect(shared.hm_order.hm_order_data).not.toHaveProperty('top');
});
