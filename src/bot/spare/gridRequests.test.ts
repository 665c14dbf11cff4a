/*
 * Follows grids through sharing, copying, changing, pausing and closing. Each test starts its own
 * grids with `startGrid` and passes their id and type on to the later requests. The tests share
 * one `api` and leave grids running, so expectations refer to the ids a test has created itself.
 * The order of calls within a test matters, as each answer depends on the changes before it.
 */
import { expect, test } from 'vitest';
import { getIsInviteOnly, getOrderInfoByShareId, GridV4FuturesShareRatio } from '@/bot/share/shareRequests';
import { anyNumber, btc, get, tradeApiForTests } from './tradeApiForTests';

const { api } = await tradeApiForTests();

/**
 * Later numbers derive from these: the range up to 80,000 and the investment of 1000.
 */
const grid = {
  ...btc,
  type: 'grid_v5',
  top: '80000',
  bottom: '60000',
  row: 20,
  grid_type: 'geometric',
  earn_coin: 'USDT',
  trend: 'no_trend',
  base_total_investment: '0',
  quote_total_investment: '1000',
};
/**
 * With `copyFrom`, the id of another grid, the new grid becomes a follower of that grid.
 */
const startGrid = async (copyFrom?: string) => {
  const { orderId = '' } = await get(api.createOrder({ gridProParam: grid, copyFrom }));
  // The type must stay equal to `grid.type`, as later requests find the bot by both fields.
  return { hm_order_id: orderId, hm_order_type: 'grid_v5' };
};

/** Creates the link of a bot. `setHidden` decides whether the link shows the bot's settings. */
const share = async (bot: { hm_order_id: string; hm_order_type: string }) => {
  const shared = await get(GridV4FuturesShareRatio.getOrderShareInfo(bot.hm_order_id, bot.hm_order_type));
  // The request contains all settings except these two.
  const { shared_id, enable_share_ratio: _, ...settings } = shared;
  // `parameter_hidden` comes last to replace the value in `settings`. Each call sends the other
  // settings as they were when `share` read them.
  const setHidden = (parameter_hidden: boolean) =>
    get(GridV4FuturesShareRatio.submitOrderShareInfo({ ...settings, ...bot, parameter_hidden }));
  return { sharedId: String(shared_id), setHidden };
};

test('a shared grid can be opened by its link, which omits hidden settings', async () => {
  const bot = await startGrid();
  const { sharedId, setHidden } = await share(bot);
  expect(await get(getOrderInfoByShareId(sharedId))).toMatchObject({
    parseOrder: { id: bot.hm_order_id, exchangeGridV5Order: { high: 80_000 } },
  });
  await setHidden(true);
  // The same link still opens the bot, but its upper price is now missing. `toMatchObject` treats
  // NaN as equal to NaN.
  expect(await get(getOrderInfoByShareId(sharedId))).toMatchObject({
    parseOrder: { exchangeGridV5Order: { high: NaN } },
  });
  expect(await get(getIsInviteOnly({ hm_order_id: bot.hm_order_id, orderType: bot.hm_order_type }))).toEqual({
    invite_only: false,
  });
});

test('notifies followers of changes, but not of a hidden range', async () => {
  const leader = await startGrid();
  const { setHidden } = await share(leader);
  // Hidden before the follower exists and before the range changes, so the first notice must
  // already omit the range.
  await setHidden(true);
  const follower = await startGrid(leader.hm_order_id);
  const notices = () => get(api.fetchOrderNotificationList({ order_list: [follower] }));
  expect(await notices()).toEqual({});
  const params = { top: '82000', bottom: '60000', row: '20', quote_invest: '200', type: 'adjustParams' };
  await get(api.gridV4AdjustParams({ orderId: leader.hm_order_id, orderType: leader.hm_order_type, params }));
  // `toEqual` also fails on additional fields, so this proves that `adjust_params` is absent while
  // the investment is still reported.
  expect(await notices()).toEqual({ [follower.hm_order_id]: { invest_in: expect.anything() as object } });
  await setHidden(false);
  // The earlier change is now shown in full without a second adjustment. The investment is 1000 +
  // 200 = 1200.
  expect(await notices()).toEqual({
    [follower.hm_order_id]: {
      adjust_params: expect.objectContaining({ ...btc, top: '82000', topForUI: '82000' }) as object,
      invest_in: { amount: '200', quote_investment: '1200', update_time: anyNumber },
    },
  });
});

test('resumes a paused grid', async () => {
  const { hm_order_id, hm_order_type } = await startGrid();
  // Without this pause, the first call of `recoverGridOrder` would find a running grid.
  await get(api.setGridPause(hm_order_id, hm_order_type));
  expect(await get(api.recoverGridOrder(hm_order_id))).toBe(true);
  // Emits false, as the grid is already running.
  expect(await get(api.recoverGridOrder(hm_order_id))).toBe(false);
});

test('sets the fee rate of a grid', async () => {
  const { hm_order_id } = await startGrid();
  // "false": the rate is only used to calculate profits, and not set at the exchange.
  expect(await get(api.userDefineGridFeeRate(hm_order_id, false, '0.0004'))).toBe(true);
});

test('closes all grids of a pair', async () => {
  const [first, second] = [await startGrid(), await startGrid()];
  const { hm_order_type } = first;
  const closed = await get(api.cancelAllOrder({ hm_order_type, ...btc, close_sell_model: 'TO_QUOTE' }));
  // Other grids of the pair may be closed too, such as those left by the tests above, so
  // additional ids are allowed.
  expect(closed).toEqual(expect.arrayContaining([first.hm_order_id, second.hm_order_id]));
  const running = api.queryAllBotOrdersV5({ status: 'running', orderTypes: [hm_order_type], pair: btc });
  expect((await get(running)).orders).toEqual([]);
});
