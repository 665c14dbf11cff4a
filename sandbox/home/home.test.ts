/*
 * Starts one sandbox and checks the home page's services over HTTP as the demo user. `ask` and
 * `read` send what the app would send, `sandbox.simulate` causes events from outside, and shifting
 * the clock lets their delayed effects arrive. The tests share the sandbox, so read messages, the
 * collected coupon and the shifted time carry over from one test to the next. Many tests therefore
 * read a value first and compare with it later, instead of expecting fixed numbers.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { demoAuthHeaders } from '../contracts/demoAuthHeaders';
import { hour, minute } from '../core/spans';
import { type Sandbox, startSandbox } from '../startSandbox';

let sandbox: Sandbox;
beforeAll(async () => {
  // Months count from zero in `Date.UTC`, so this is the first of June.
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
});
afterAll(() => sandbox.close());

/**
 * Sends the fields as a query for GET and as a JSON body for POST. The headers are made for the
 * path without the query. The HTTP status isn't checked, so a rejected request also returns its
 * body, and tests can look at its `code` and `message`.
 */
const ask = async (method: 'GET' | 'POST', path: string, fields: Record<string, unknown> = {}) => {
  const query = new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, String(value)]));
  const response = await fetch(`${sandbox.origin}/${path}${method === 'GET' ? `?${query}` : ''}`, {
    method,
    headers: { ...demoAuthHeaders(method, path), 'Content-Type': 'application/json' },
    ...(method === 'POST' && { body: JSON.stringify(fields) }),
  });
  return response.json();
};
const read = async (path: string, fields?: Record<string, unknown>) => (await ask('GET', path, fields)).data;

/**
 * Throws if the group isn't in the list, so a missing group can't pass as a count of zero.
 */
const unread = async (group: string): Promise<number> => {
  const { list } = await read('kolTApi/notification_group');
  return list.find((entry: { group: string }) => entry.group === group).unread_count;
};

test('adds a message when a deposit arrives, and reading it reduces the unread count', async () => {
  const group = 'account_operation';
  const before = await unread(group);
  await sandbox.simulate('wallet/deposit', { code: 'USDT_TRC20', amount: '250' });
  // Only starts the deposit. The count must stay the same until the clock has moved.
  expect(await unread(group)).toBe(before);
  // The message follows the last confirmation of the deposit.
  sandbox.clock.shift(hour);
  expect(await unread(group)).toBe(before + 1);
  const [latest] = (await read('kolTApi/notification_list', { group, limit: 1 })).list;
  expect(latest).toMatchObject({ read_timestamp: 0, content: expect.stringContaining('250 USDT') });
  // Reading a message again doesn't reduce the count again.
  await ask('POST', 'kolTApi/notification_read', { message_id: latest.message_id });
  await ask('POST', 'kolTApi/notification_read', { message_id: latest.message_id });
  expect(await unread(group)).toBe(before);
});

test('drops messages that arrive while their group is off', async () => {
  /** Ends the bot of a leader whom the demo user copies, and returns the number of unread messages. */
  const unreadAfterEndOf = async (nickname: string) => {
    // This ends the bot for the rest of the file, so the two calls below name different leaders.
    await sandbox.simulate('bots/lead', { nickname, does: 'close' });
    sandbox.clock.shift(minute);
    return unread('copy_motion');
  };
  const setNotifications = (message_type: string, is_on: boolean) =>
    ask('POST', 'kolTApi/notification_setting', { message_type, is_on });
  const before = await unread('copy_motion');
  await setNotifications('copy_motion', false);
  // A repeated request must not start a second pause, which would remain when the group is turned on again.
  await setNotifications('copy_motion', false);
  const { list } = await read('kolTApi/notification_setting');
  // Comparing the whole filtered list also shows that the repeated request added no second entry
  // and that the other groups are still on.
  expect(list.filter((setting: { is_on: boolean }) => !setting.is_on)).toEqual([
    { message_type: 'copy_motion', is_on: false, is_fixed: false },
  ]);
  expect(await unreadAfterEndOf('Theo Signal')).toBe(before);
  await setNotifications('copy_motion', true);
  // The dropped message doesn't appear later.
  expect(await unread('copy_motion')).toBe(before);
  expect(await unreadAfterEndOf('Oskar Steps')).toBe(before + 1);
  // System messages can't be turned off.
  expect(await setNotifications('system_msg', false)).toMatchObject({ code: -1 });
});

test('counts unread announcements the same in both message lists', async () => {
  const count = async () => (await read('kolTApi/announcement_list')).announcement_unread_count;
  const [first] = (await read('kolTApi/announcement_list', { limit: 1 })).list;
  const before = await count();
  // With at least two unread announcements, one is left after the next step, so marking the whole
  // group as read still has something to change.
  expect(before).toBeGreaterThan(1);
  // The `content_id` of the announcement list also serves as the message id, so one request has to
  // lower both counts.
  await ask('POST', 'kolTApi/notification_read', { message_id: first.content_id });
  expect([await count(), await unread('announcement')]).toEqual([before - 1, before - 1]);
  const unreadCopyMessages = await unread('copy_motion');
  await ask('POST', 'kolTApi/notification_all_read', { group: 'announcement' });
  expect([await count(), await unread('copy_motion')]).toEqual([0, unreadCopyMessages]);
  // Without a group, the request applies to every group.
  await ask('POST', 'kolTApi/notification_all_read');
  const { list } = await read('kolTApi/notification_group');
  expect(list.filter((entry: { unread_count: number }) => entry.unread_count > 0)).toEqual([]);
});

test('gives a coupon once, and returns a reason for each rejection', async () => {
  /** Returns the error code without its prefix, or an empty text if the user gets the coupon. */
  const collect = async (fields = {}) => {
    const response = await ask('POST', 'activityApiHost/prop_trading/coupon/auto/collect', {
      coupon_id: 'prop-trial',
      ...fields,
    });
    return response.message.replace('TRADING_BOT_PROP_TRADING_', '');
  };
  // Overrides all that the loop changes. Changes to the coupon persist, so each later case spreads
  // this first to undo the one before.
  const availableCoupon = { startsIn: 0, endsIn: minute, left: 1 };
  // An empty coupon is the last reason that the service checks, so the third case also needs a
  // user who is verified, has money and hasn't collected yet.
  for (const [change, reason] of [
    [{ startsIn: minute }, 'NOT_COLLECT_TIME'],
    [{ ...availableCoupon, endsIn: 0 }, 'COUPON_TASK_END'],
    [{ ...availableCoupon, left: 0 }, 'COUPON_COUNT_EMPTY'],
  ] as const) {
    await sandbox.simulate('home/coupon', change);
    expect(await collect()).toBe(reason);
  }
  await sandbox.simulate('home/coupon', availableCoupon);
  await sandbox.simulate('wallet/state', { kyc_level: 0 });
  // A rejection takes no coupon, so the single one is still left for the next attempt.
  expect(await collect()).toBe('NEED_KYC');
  await sandbox.simulate('wallet/state', { kyc_level: 2 });
  expect(await collect({ client_order_id: 'mine' })).toBe('');
  // A repeated request, as after a lost response.
  expect(await collect({ client_order_id: 'mine' })).toBe('');
  // Without an id the request is run anew. No coupon is left by now, but the service checks for an
  // earlier collection first.
  expect(await collect()).toBe('DUPLICATE_COLLECT');
  const { coupon } = await read('activityApiHost/prop_trading/coupon/auto/info');
  // One coupon less than the single one offered gives 0. If the repeated request had counted too,
  // this would be -1.
  expect(coupon).toMatchObject({ is_collected: true, left_count: 0 });
});

test('watches a bot for a single period, and keeps ended bots in the list', async () => {
  const listRanking = async (rota_period: string) =>
    (await read('kolPApi/homepage/rota_list', { rota_period })).list;
  const listWatched = async () => (await read('kolPApi/homepage/rota_follow_list')).list;
  // The demo user's initial watchlist contains a bot that has ended.
  expect(await listWatched()).toContainEqual(expect.objectContaining({ status: 'close' }));
  const [day, week] = ['ROTA_RANK_24H', 'ROTA_RANK_7D'];
  // Starts with a bot that isn't watched for the day, so that following it makes a visible
  // difference.
  const { hm_order_id, hm_order_type } = (await listRanking(day)).find(
    (row: { is_user_follow: boolean }) => !row.is_user_follow,
  );
  // The bot must be in both rankings, otherwise reading its row throws.
  const watchedByPeriod = async () =>
    Promise.all(
      [day, week].map(async (period) => {
        const row = (await listRanking(period)).find(
          (candidate: { hm_order_id: string }) => candidate.hm_order_id === hm_order_id,
        );
        return row.is_user_follow;
      }),
    );
  // The second value, whether the bot is watched for the week, must not change.
  const [, before] = await watchedByPeriod();
  await ask('POST', 'kolPApi/homepage/rota_follow', { hm_order_id, hm_order_type, rota_period: day });
  expect(await watchedByPeriod()).toEqual([true, before]);
  await ask('POST', 'kolPApi/homepage/rota_unfollow', { hm_order_ids: [hm_order_id], rota_period: day });
  expect(await watchedByPeriod()).toEqual([false, before]);
});

test('only moderators can pin and hide bots', async () => {
  const bots = async () => {
    const { list } = await read('kolFApi/discover_feed', { sort: 'hot', limit: 100 });
    return list
      .filter(({ type }: { type: string }) => type === 'trading_bot')
      .map(({ data }: { data: { hm_order_id: string } }) => data.hm_order_id);
  };
  // Pinning the last bot has to move it through the whole list, which can't be mistaken for its
  // usual place.
  const lastBot = (await bots()).at(-1);
  const bot = { hm_order_id: lastBot, hm_order_type: 'grid_v5' };
  // A function, because the same request is sent without and then with the right to pin.
  const pin = () => ask('POST', 'kolFApi/setting_top', { ...bot, action: 'pushTop' });
  expect(await pin()).toMatchObject({ code: 403 });
  await sandbox.simulate('community/standing', { rights: ['bot_push_top', 'bot_push_hide'] });
  expect(await pin()).toMatchObject({ code: 0 });
  expect((await bots())[0]).toBe(lastBot);
  await ask('POST', 'kolFApi/setting_hidden', { ...bot, is_hidden: true });
  // The bot is still pinned here, so hiding has to win over pinning.
  expect(await bots()).not.toContain(lastBot);
});

test('excludes delayed balances from the total and names them', async () => {
  const readBalances = () => read('balanceApiHostV2/balances_full');
  // Must be read before the delay begins, as the expected total comes from this complete response.
  const balancesBefore = await readBalances();
  await sandbox.simulate('balances/late', { parts: ['bot_account'] });
  // Without the delayed part, which includes the spot coins, only the futures account (`trader_account`) remains.
  expect(await readBalances()).toMatchObject({
    circuit_breaker_tag: ['bot_account'],
    total_in_usdt: balancesBefore.trader_account.total_in_usdt,
  });
});
