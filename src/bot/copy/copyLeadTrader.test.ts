/*
 * Covers copies of lead traders, which unlike other copies hold several strategies and can be
 * changed while they run. Ids from `runningStrategies` go into the choice, `copyOrders` turns them
 * into a request, and the order that the server lists afterwards shows how the investment was
 * divided. Stops and joined strategies are then changed on the running copy. Orders are snapshots,
 * so the tests read the copy again after each change before they compare it.
 */
import { expect, test } from 'vitest';
import { botData } from '@/bot/card/botState';
import { changeCopyStop, copyStopsOf } from '@/bot/change/stops/copyStops';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import { get, startSandboxForCopies } from './copiesForTests';
import { copyLimits } from './copyLimits';
import { type CopyChoice, copyOrders } from './copyRequest';
import { copySummary } from './copySummary';
import { joinedStrategies, joinStrategies } from './joinStrategies';
import { runningStrategies } from './runningStrategies';
import { sendCopies } from './sendCopies';

// Texts aren't loaded here, so views contain text ids, such as "copy_share_agreed".

const { sandbox, read, bots } = await startSandboxForCopies();

/** Invests 900 USDT, and closes the copy at a profit of 20 USDT or a loss of 10 USDT. */
const choice: CopyChoice = { amount: '900', isCompounding: true, takeProfit: '20', stopLoss: '10' };

/** Name of a lead trader whose copies also get the strategies that already run. */
const leadTrader = 'Down the stairs';

test('lists the strategies that a lead trader runs', async () => {
  const bot = await read(leadTrader);
  expect(await get(runningStrategies(bot).queryFn())).toMatchObject([
    { type: 'martingale', base: 'SOL', share: 0.6 },
    { type: 'smart_rebalance', base: 'BTC', share: 0.4 },
  ]);
});

// Both cases invest 900. Joining one strategy with 300 leaves 600 for later ones; joining none
// leaves all 900.
test.each([
  {
    mode: '300 USDT for each strategy, and joins the first one',
    onceAmount: '300',
    joins: 1,
    // The text `asset_margin_mode_single_s` is "strategy".
    texts: [
      'copy_bot_trade_follow_once_fixed_amount',
      '300 USDT/asset_margin_mode_single_s',
      'copy_bot_sync_strategy_count',
    ],
    inRunningStrategies: 300,
    forLaterStrategies: 600,
  },
  {
    mode: "the leader's proportions, and joins no running strategy",
    onceAmount: undefined,
    joins: 0,
    texts: ['copy_bot_trade_follow_params_mode_ratio', 'copy_bot_not_sync_strategy'],
    inRunningStrategies: 0,
    forLaterStrategies: 900,
  },
])('copies a lead trader with $mode', async (expected) => {
  const bot = await read(leadTrader);
  const running = await get(runningStrategies(bot).queryFn());
  // Without joined strategies, `strategies` is an empty list and not undefined. The difference
  // matters: for an empty list the confirmation says that nothing is joined, while undefined hides
  // the row.
  const following: CopyChoice = {
    ...choice,
    takeProfit: '',
    stopLoss: '',
    onceAmount: expected.onceAmount,
    strategies: running.slice(0, expected.joins).map(({ id }) => id),
  };
  const orders = copyOrders(bot, following);
  const avatar = 'https://pictures.test/7.svg';
  // The avatar is replaced by a known address, so that the check below can tell that it reaches
  // the row of the leader.
  const { rows } = copySummary({ ...bot, avatar }, following, orders);
  expect(rows.map(({ value }) => value)).toEqual(expect.arrayContaining(expected.texts));
  expect(rows.find(({ face }) => face)).toMatchObject({ value: bot.leader, face: { avatar } });
  const { result } = await get(sendCopies(orders, expected.mode));
  const copies = await get(queryAllBotOrdersV5());
  expect(copies.orders.find(({ id }) => id === result.orderId)?.exchangeCopyBotOrder).toMatchObject({
    running_order_quote_investment: expected.inRunningStrategies,
    usable_quote_amount: expected.forLaterStrategies,
  });
});

test('a fixed amount for each strategy has the minimum of a strategy, not of the whole copy', async () => {
  const bot = await read(leadTrader);
  // With `true`, the limits are requested for a fixed amount, so the minimum refers to
  // `onceAmount` and not to `amount`.
  const { minAmount = '' } = await get(copyLimits(bot, true).queryFn());
  const { minAmount: minTotal } = await get(copyLimits(bot).queryFn());
  expect(Number(minAmount)).toBeLessThan(Number(minTotal));
  const start = (onceAmount: string) => {
    // The total stays at 900 in both attempts, so only the amount for each strategy can decide
    // whether the server accepts the copy.
    const fixed = { ...choice, onceAmount, takeProfit: '', stopLoss: '' };
    return get(sendCopies(copyOrders(bot, fixed), `${onceAmount} each`));
  };
  await expect(start(String(Number(minAmount) * 0.8))).rejects.toMatchObject({ code: expect.any(Number) });
  expect((await start(minAmount)).failed).toBe(0);
});

test('a copy of a lead trader keeps its stop-loss as a negative amount', async () => {
  const lead = bots.find(({ type }) => type === 'copy_bot');
  // If no lead trader is listed, `read` gets an empty name and throws, so the test can't pass
  // without a copy.
  const bot = await read(lead?.name ?? '');
  const { result } = await get(sendCopies(copyOrders(bot, choice), 'until a loss'));
  // Reads the copy from the server each time, as the objects returned earlier don't show later
  // changes.
  const latest = async () => {
    const { orders } = await get(queryAllBotOrdersV5());
    const copy = orders.find(({ id }) => id === result.orderId);
    if (!copy) throw new Error('The copy is gone');
    return copy;
  };
  const copy = await latest();
  // `isRunning` is compared as well, because a stop with the wrong sign or level could close the
  // copy instead of waiting.
  expect([copy.isRunning, copyStopsOf(copy)]).toEqual([true, { takeProfit: '20', stopLoss: '10' }]);
  // The last argument would validate the amount: `undefined` means that it is valid.
  await changeCopyStop(copy, 'stopLoss', '50', () => undefined);
  const changed = await latest();
  expect([changed.isRunning, copyStopsOf(changed).stopLoss]).toEqual([true, '50']);
  // The stored amount is negative, while `copyStopsOf` returns what the user would enter: -50 is
  // shown as 50.
  expect(botData(changed).loss_stop_amount).toBe('-50');
  // Some servers may omit the sign.
  const stored = { ...changed.originOrderData, hm_order_data: { loss_stop_amount: '50' } };
  expect(copyStopsOf({ ...changed, originOrderData: stored }).stopLoss).toBe('50');
  // An empty text removes this stop. The take-profit of 20 must survive, although only one side is
  // sent.
  await changeCopyStop(changed, 'stopLoss', '', () => undefined);
  expect(copyStopsOf(await latest())).toEqual({ takeProfit: '20', stopLoss: '' });
});

test('a running copy joins a strategy once, also after a lost response', async () => {
  const bot = await read(leadTrader);
  const strategies = await get(runningStrategies(bot).queryFn());
  // The trader runs two strategies: the copy starts with the first, and the second is left for
  // joining later.
  const [first = '', second = ''] = strategies.map(({ id }) => id);
  const joiningFirst = { ...choice, strategies: [first] };
  const { result } = await get(sendCopies(copyOrders(bot, joiningFirst), 'join later'));
  const readCopy = async () => {
    const { orders } = await get(queryAllBotOrdersV5());
    const copy = orders.find(({ id }) => id === result.orderId);
    if (!copy) throw new Error('The copy is missing');
    return copy;
  };
  const copy = await readCopy();
  expect(joinedStrategies(copy)).toEqual([first]);
  // The sandbox handles the request but its answer doesn't arrive, and only once. The app can't
  // know from the connection whether the strategy was joined.
  sandbox.faults.add({ path: '/sync_strategies/', kind: 'lostResponse', times: 1 });
  // The status must be `accepted` despite the lost answer, so the result has to be found out in
  // another way than from that response.
  expect((await joinStrategies(copy, [second])).status).toBe('accepted');
  const joined = await readCopy();
  // The exact list also rules out that a second attempt joined the same strategy twice.
  expect(joinedStrategies(joined)).toEqual([first, second]);
  // The group in the server's record is counted too, as a duplicate could be hidden if only the
  // ids were compared.
  expect(joined.exchangeCopyBotOrder?.group_info?.group_sub_order_types).toHaveLength(2);
});
