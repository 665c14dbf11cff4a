/*
 * Covers copies of bots that follow signals, where one confirmation creates a separate bot for
 * each coin. `copyOrders` splits the investment by the leader's shares, and `sendCopies` sends the
 * parts and combines their results, so a copy can succeed in part. Several tests add faults to the
 * shared sandbox to lose requests or responses, and check that copies are found again instead of
 * being created twice or reported wrongly. A fault without a number of times stays active until it
 * is cleared.
 */
import { expect, test } from 'vitest';
import { cancelStrategyOrder } from '@/bot/create/createOrder';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { signalOfBot } from '@/bot/orders/signalOfBot';
import { ratiosOf } from '@/bot/published/coinRatios';
import { CancelledSince } from '@/change/change';
import { createSentRequestNow } from '@/change/recovery/findCreatedRecord';
import { randomId } from '@/platform/proof/randomId';
import { get, choice, startSandboxForCopies } from './copiesForTests';
import { copyLimits } from './copyLimits';
import { copyOrders } from './copyRequest';
import { copySummary } from './copySummary';
import { executeOrder } from './orderActions';
import { findCopies, sendCopies } from './sendCopies';

// Texts aren't loaded here, so views contain text ids, such as "copy_share_agreed".

const { sandbox, read } = await startSandboxForCopies();

/** Name of a published bot that follows signals for three coins: ETH with 50 %, BTC with 30 % and SOL with 20 %. */
const signalBot = 'Breakouts';

test('returns the signal of a copied bot', async () => {
  const { order } = await read(signalBot);
  expect(signalOfBot(order)).toMatchObject({ name: 'Daily breakout', expert: 'Theo Signal' });
});

test('copies of futures signals use the confirmed leverage', async () => {
  const bot = await read('Fast lane');
  // The leverage is part of the user's choice, and is sent as a text: 5 becomes '5' in the request
  // and '5x' in the confirmation.
  const own = { ...choice, leverage: 5 };
  const orders = copyOrders(bot, own);
  expect(copySummary(bot, own, orders).rows).toContainEqual({
    title: 'future_position_leverage',
    value: '5x',
  });
  const { failed } = await get(sendCopies(orders, 'with perpetuals'));
  expect(failed).toBe(0);
  const { orders: running } = await get(queryAllBotOrdersV5());
  // The result names just one order, so the copies of both coins are found by the bot from which
  // they were copied.
  const copies = running.filter(({ copyFrom }) => copyFrom === bot.id);
  expect(copies.map(({ base, originOrderData }) => [base, originOrderData.hm_order_data])).toEqual(
    expect.arrayContaining(
      ['ETH.PERP', 'BTC.PERP'].map((base) => [base, expect.objectContaining({ leverage: '5' })]),
    ),
  );
});

test('with the minimum investment, each of several coins gets enough', async () => {
  const bot = await read(signalBot);
  // The smallest share decides. If each coin needed 10, SOL with 20% would require 50 in total,
  // which gives ETH 25, BTC 15 and SOL 10.
  const { minAmount = '' } = await get(copyLimits(bot).queryFn());
  const copied = await get(sendCopies(copyOrders(bot, { ...choice, amount: minAmount }), 'least'));
  // `amount` adds up the coins that were copied, so it equals the whole investment only if none
  // failed.
  expect(copied).toMatchObject({ failed: 0, amount: minAmount });
});

test("the confirmation shows the signal of each coin, and the leader's share", async () => {
  const signals = await read(signalBot);
  const { rows } = copySummary(signals, choice, copyOrders(signals, choice));
  // The leader has invested half in ETH.
  expect(rows).toContainEqual({ title: '· ETH · Daily breakout', value: '450 USDT' });
  // The success message would repeat this row, although some coins can fail.
  expect(rows.some(({ about }) => about === 'invested')).toBe(false);
  const trader = await read('Down the stairs');
  const { notes } = copySummary(trader, choice, copyOrders(trader, choice));
  expect(notes).toContain('copy_share_agreed');
});

test('copies of several coins send stops as fractions, and a repeated request creates no duplicate', async () => {
  // The published bot has invested 50 % in ETH, 30 % in BTC and 20 % in SOL.
  const orders = copyOrders(await read(signalBot), choice);
  // 900 is split into 450, 270 and 180. The stops of 20 and 10 percent become 0.2 and -0.1: the
  // loss is entered without a sign and sent with one.
  expect(orders).toMatchObject([
    { base: 'ETH', amount: '450', profit_stop_ratio: '0.2', loss_stop_ratio: '-0.1' },
    { base: 'BTC', amount: '270' },
    { base: 'SOL', amount: '180' },
  ]);
  const first = await get(sendCopies(orders, 'lost'));
  // The same request id must lead to the same result, including the order id. A second set of
  // copies would have other ids.
  expect(await get(sendCopies(orders, 'lost'))).toEqual(first);
});

// Servers describe signals as objects or texts. Both are sent back unchanged, except for empty ones.
test.each([
  [{ name: 'Daily breakout' }, { name: 'Daily breakout' }],
  ['{"name":"Daily breakout"}', '{"name":"Daily breakout"}'],
  [{}, undefined],
])('sends the signal %j with its coin', async (signal_param, sent) => {
  const bot = await read(signalBot);
  // A single coin with the whole share replaces the three of the bot, so the first order carries
  // the signal of this case.
  const ratios = ratiosOf({
    order_param_option: { investment_ratio: [{ base: 'ETH', ratio: 1, signal_param }] },
  });
  expect(copyOrders({ ...bot, ratios }, choice)[0]?.signal_param).toEqual(sent);
});

test('finds the copy of a coin after a lost response', async () => {
  const orders = copyOrders(await read(signalBot), choice);
  sandbox.faults.add({ path: '/kolTApi/order_action/open', kind: 'lostResponse', times: 1 });
  const copied = await get(sendCopies(orders, 'one lost'));
  // One of three responses was lost, yet the total is 450 + 270 + 180 = 900. The coin without a
  // response must have been found and counted, with nothing left open.
  expect(copied).toMatchObject({ failed: 0, amount: '900', hasUnknownResults: false });
});

test('finds the copies of a lost request if the first coin is missing, and ignores those that the user has closed', async () => {
  const orders = copyOrders(await read(signalBot), choice);
  // Created before any copy, as the search is for copies that result from this request.
  const sent = createSentRequestNow(randomId());
  // A function, because the same search is repeated after each change on the server.
  const found = () => get(findCopies(sent, orders));
  expect(await found()).toBeUndefined();
  const [, btc, sol] = orders;
  if (!btc || !sol) throw new Error('There are three');
  // Sends two parts by hand, as if the first had never arrived. The suffix is the position of the
  // coin in `orders`: 1 for BTC and 2 for SOL. The search must not depend on a copy with the
  // position 0.
  const copies = [await get(executeOrder(btc, `${sent.id}-1`)), await get(executeOrder(sol, `${sent.id}-2`))];
  const [first, second] = copies.map(({ hm_order_id }) => String(hm_order_id));
  expect(await found()).toMatchObject({ orderId: first });
  const close = (id = '') => get(cancelStrategyOrder(id, 'smart_copy'));
  await close(first);
  // The closed copy no longer counts, so the search moves on to the next coin.
  expect(await found()).toMatchObject({ orderId: second });
  await close(second);
  // Once all are closed, the answer differs from the undefined at the start: the request did
  // arrive, but the user has ended its copies since.
  expect(await found()).toBeInstanceOf(CancelledSince);
});

test('reports a copy as failed, not as unknown, if the connection fails before sending', async () => {
  // With a single coin no other copy can succeed, so the call rejects instead of returning a
  // number of failures.
  const orders = copyOrders(await read(signalBot), choice).slice(0, 1);
  // Before each copy, the app requests from this path where to send it. Already that request fails.
  sandbox.faults.add({ path: '/kolTApi/order_action', kind: 'drop' });
  // The copy itself was never sent, so it certainly doesn't exist and the user can try again.
  await expect(get(sendCopies(orders, 'dead line'))).rejects.toMatchObject({ isUnknown: false });
  // This fault has no limit, and would also break the requests of the next test.
  sandbox.faults.clear();
});

test('continues with the other coins if one fails', async () => {
  const [eth, btc, sol] = copyOrders(await read(signalBot), choice);
  if (!eth || !btc || !sol) throw new Error('There are three');
  // An amount of 1 is too low. The others are 30 % and 20 % of 900.
  const copied = await get(sendCopies([{ ...eth, amount: '1' }, btc, sol], 'partly'));
  // The failed coin is left out of the total: 270 + 180 = 450.
  expect(copied).toMatchObject({ failed: 1, amount: '450', result: { orderType: 'smart_copy' } });
});
