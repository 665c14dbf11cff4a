/*
 * Sends copies of published bots to a sandbox server and compares what the user reads beforehand
 * with what the server records afterwards. A bot and a choice become requests in `copyOrders`,
 * `copySummary` builds the confirmation from the same requests, and `sendCopies` returns an order
 * id by which the tests find the new copy in the list of orders. One sandbox serves the whole
 * file, so copies and publications made by one test are still there for the next. Request ids
 * therefore differ between attempts.
 */
import { expect, test } from 'vitest';
import { changeablePurchasesOf } from '@/bot/change/adjust/recurringPlan';
import { publishForTests } from '@/bot/change/publish/publishForTests';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { leaderTermsOf, publishedBot } from '@/bot/published/publishedBot';
import { OutdatedError } from '@/change/checks';
import { isolatedName } from '@/community/people/isolatedName';
import { isLeaderShareUnchanged } from './agreedShare';
import { get, choice, startSandboxForCopies } from './copiesForTests';
import { copyLimits } from './copyLimits';
import { copyOrders } from './copyRequest';
import { copySummary } from './copySummary';
import { isPlainPath } from './orderActions';
import { sendCopies } from './sendCopies';

// Texts aren't loaded here, so views contain text ids, such as "copy_share_agreed".

const { read } = await startSandboxForCopies();

// A spot grid, two futures grids, a lead trader, a portfolio, and recurring purchases of two coins.
test.each(['Calm waters', 'Uphill', 'Moonwalk', 'Down the stairs', 'Three pillars', 'Drop by drop'])(
  'copying %s succeeds with the minimum, and fails with less',
  async (name) => {
    const bot = await read(name);
    // A missing minimum becomes an empty text, which counts as 0 and fails the next check. A
    // missing maximum means that there is no limit, so a large number takes its place.
    const { minAmount = '', maxAmount = '1000000' } = await get(copyLimits(bot).queryFn());
    expect(Number(minAmount)).toBeGreaterThan(0);
    expect(Number(maxAmount)).toBeGreaterThan(Number(minAmount));
    // The last argument is the id of the request.
    const start = (amount: string) =>
      get(sendCopies(copyOrders(bot, { ...choice, amount }), `${name} ${amount}`));
    // The minimum of some types includes a reserve, so an amount just below it could still be
    // accepted. With a minimum of 50, this sends 40. The numeric `code` distinguishes a refusal
    // from an ordinary exception, which has none.
    await expect(start(String(Number(minAmount) * 0.8))).rejects.toMatchObject({ code: expect.any(Number) });
    // The amount is part of the request id, so this counts as a new request and not as a
    // repetition of the refused one.
    const { result, failed } = await start(minAmount);
    expect(failed).toBe(0);
    const { orders } = await get(queryAllBotOrdersV5());
    const copy = orders.find(({ id }) => id === result.orderId);
    expect(copy).toMatchObject({ orderType: bot.type, copyType: 'copy_trade', copyFrom: bot.id });
  },
);

test("the confirmation and the record of a copied grid contain the leader's share", async () => {
  const bot = await read('Calm waters');
  const orders = copyOrders(bot, choice);
  expect(copySummary(bot, choice, orders).notes).toContain('copy_share_agreed');
  const { result } = await get(sendCopies(orders, 'shared'));
  const { orders: running } = await get(queryAllBotOrdersV5());
  const copy = running.find(({ id }) => id === result.orderId);
  // If no copy was found, `copy &&` yields undefined and the comparison fails. The share is a
  // fraction: 0.1 is 10%.
  expect(copy && leaderTermsOf(copy)).toEqual({ leader: isolatedName('Mira Tides'), leaderShare: 0.1 });
  // A copy doesn't take over the name of the leader's bot.
  expect(copy?.botName).toBeUndefined();
});

test('the confirmation of a copied plan shows the first and the recurring purchases', async () => {
  const bot = await read('Drop by drop');
  const own = { ...choice, amount: '500' };
  const orders = copyOrders(bot, own);
  const { rows } = copySummary(bot, own, orders);
  // `copySummary` puts the rows of the plan first: the first purchase, the total, then one row for
  // each coin. Rows about the leader follow, so `purchases` holds more than the two coins and is
  // cut below.
  const [first, totalRow, ...purchases] = rows;
  expect(first).toEqual({ title: 'recurring_first', value: 'recurring_first_now' });
  expect(totalRow).toEqual({ title: 'recurring_each', value: '500 USDT' });
  // The leader buys two coins for the same amount.
  expect(purchases.slice(0, 2).map(({ value }) => value)).toEqual(['250 USDT', '250 USDT']);
  const { result } = await get(sendCopies(orders, 'plan'));
  const { orders: running } = await get(queryAllBotOrdersV5());
  const copy = running.find(({ id }) => id === result.orderId);
  // The record must contain the split amounts and not the total: 500 for two equal shares is 250
  // each.
  expect(copy && [...changeablePurchasesOf(copy).values()].map(({ amount }) => amount)).toEqual([
    '250',
    '250',
  ]);
});

test('a copied lending bot shows its rate, and is sold out when all is lent', async () => {
  const bot = await read('Quiet money');
  expect(copySummary(bot, choice, copyOrders(bot, choice))).toMatchObject({
    isLent: true,
    rows: expect.arrayContaining([
      // The rate changes every day.
      { title: 'annualized_APY', value: expect.stringMatching(/^\+[456]\.\d\d%$/) },
      { title: 'trading_bot_btd_cg_reinvest_status', value: 'bot_card_reinvests' },
    ]),
  });
  // For a product, the maximum is what is still available, so investing exactly this amount uses
  // it up.
  const { maxAmount = '' } = await get(copyLimits(bot).queryFn());
  expect(Number(maxAmount)).toBeGreaterThan(0);
  await get(sendCopies(copyOrders(bot, { ...choice, amount: maxAmount }), 'all of it'));
  // Calling `queryFn` directly asks the server again, where a cached answer would still show the
  // old maximum. With nothing left, the result has `isSoldOut` and no minimum.
  expect(await get(copyLimits(bot).queryFn())).toMatchObject({ isSoldOut: true });
});

test("rejects a copy if the leader's share has increased since it was displayed", async () => {
  // Any running grid will do, but there must be one.
  const { orders } = await get(queryAllBotOrdersV5({ status: 'running', orderTypes: ['grid_v5'] }));
  const [order] = orders;
  if (!order) throw new Error('No grid runs');
  const { id, orderType: type } = order;
  const publishWithShare = (share: string) =>
    publishForTests({ id, orderType: type }, { share, isHidden: false });
  expect(await publishWithShare('10')).toMatchObject({ status: 'accepted' });
  // This object keeps the share of 10% that was just published. It stands for what the user has
  // seen, and isn't updated by the second publication.
  const bot = await get(publishedBot({ id, type }).queryFn());
  if (!bot) throw new Error('The bot is not published');
  expect(await get(isLeaderShareUnchanged(bot, bot.leaderShare))).toBe(true);
  await publishWithShare('50');
  // The displayed 10% is compared with the current 50%, and the increase is reported as an error
  // instead of `false`.
  await expect(get(isLeaderShareUnchanged(bot, bot.leaderShare))).rejects.toBeInstanceOf(OutdatedError);
});

test.each([
  ['/order_action/open', true],
  ['//elsewhere.com/take', false],
  ['@elsewhere.com', false],
  ['.elsewhere.com/take', false],
  ['/order/../../take', false],
  ['https://elsewhere.com', false],
])('sends a token to the path %s of a response only if it is safe: %s', (path, isOwn) => {
  // Paths that only look relative can change the host once they are joined to an origin: a leading
  // dot extends the host name, and text before an @ is read as user information.
  expect(isPlainPath(path)).toBe(isOwn);
});
