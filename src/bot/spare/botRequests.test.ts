/*
 * Tests requests for bots against a shared sandbox: first single answers, then a failing request,
 * then whole sequences. Those create a bot, take its id from the answer, and read the bot back
 * with `queryGridOrderBasicByIdWithRestApi` to see what was stored. Steps within a sequence depend
 * on each other, as later amounts build on earlier ones.
 */
import { expect, test } from 'vitest';
import { OrderGroupUtils } from '@/bot/profit/OrderGroupUtils';
import { toRecordOrEmpty } from '@/network/answer/fields';
import { day } from '@/network/clock/spans';
import { balancesForTests } from '@/wallet/balances/balancesForTests';
import {
  btc,
  get,
  listWith,
  numericText,
  ownMarket,
  testResponses,
  tradeApiForTests,
} from './tradeApiForTests';

const { api, sandbox } = await tradeApiForTests();

testResponses([
  // "false" requests orders that aren't open.
  ['returns finished orders', () => api._convertOrderObservable({ limit: 5 }, false), [{ state: 'filled' }]],
  [
    'returns the balances of bots',
    () => api.fetchVelkorStrategyBalance(),
    listWith({ strategyTag: 'grid_v5' }),
  ],
  ['returns the copies of a bot', () => api.queryOrderByCopyOrderIdV2('1001', 'grid_v5'), []],
  [
    'returns the profit of all grids',
    () => api.requestGridProfitData('grid_v5'),
    { total_profit: numericText },
  ],
  [
    'returns the profit rates of shared bots',
    () => api.requestStrategyScores(),
    listWith({ hm_order_type: 'copy_bot' }),
  ],
  ['returns the user’s bots', () => api.requestMyBotData('aip'), [{ hm_order_type: 'aip' }]],
]);

test('does not return an empty chart after a failed request', async () => {
  // With `times: 1`, the fault is meant for the one request below and not for later tests.
  sandbox.faults.add({ path: '/TRADE_HOST/orders/aip/', kind: 'errorCode', code: -7, times: 1 });
  await expect(get(api.queryGridProBalanceSequence('aip', '1'))).rejects.toMatchObject({ code: -7 });
});

test('copies a bot from the pool, shows its profit, and closes it', async () => {
  const pool = await get(api.requestBotPoolData('copy_bot'));
  // The response has no useful type, hence the cast. The test needs at least one bot in the pool,
  // and copies the first.
  const [{ bot_id }] = pool as unknown as [{ bot_id: string }];
  // Without an amount, the copy invests as much as its leader: 3,000.
  const made = await get(api.copyTradingBot(bot_id));
  sandbox.clock.shift(day);
  const { gridOrder } = await get(
    api.queryGridOrderBasicByIdWithRestApi(String(toRecordOrEmpty(made).hm_order_id), 'copy_bot'),
  );
  // The investment is split between two bots: 1800 + 1200 = 3000.
  expect(gridOrder).toMatchObject({
    copyFrom: bot_id,
    copyType: 'copy_trade',
    exchangeCopyBotOrder: {
      running_order_quote_investment: 3000,
      kol_nickname: 'Oskar Steps',
      group_info: {
        sub_order_list: [
          { order_status: 'open', quote_type_investment: 1800 },
          { order_status: 'open', quote_type_investment: 1200 },
        ],
      },
    },
  });
  const more = { type: 'invest', direction: 'in', amount: '100', coin: 'USDT' } as const;
  // Adds 100 to the investment of 3000, so the group is expected to have 3100 when it is read
  // again below. `gridOrder` itself still has the old values.
  await get(api.transferProfit('copy_bot', gridOrder.id, more));
  const { rows, priceOf } = await balancesForTests();
  const now = await get(api.queryGridOrderBasicByIdWithRestApi(gridOrder.id, 'copy_bot'));
  const { group_info } = now.gridOrder.exchangeCopyBotOrder!;
  expect(group_info).toMatchObject({ quote_type_investment: 3100 });
  // The app calculates the same profit as the balances contain.
  const group = OrderGroupUtils.__calcOrderGroupProfitImp(group_info, {
    // Uses the prices that come with the balances, so that both profits rest on the same ones.
    // `priceOf` takes the base coin: "BTC/USDT" becomes "BTC".
    get: (symbol) => ({ latest: priceOf(symbol.split('/')[0]) }),
  });
  const row = rows.find(({ hm_order_id }) => hm_order_id === gridOrder.id);
  // If the bot has no row, `Number(undefined)` is NaN and the comparison fails, so a missing row
  // can't pass unnoticed.
  expect(group.totalProfit).toBeCloseTo(Number(row?.profit), 6);

  await get(api.cancelStrategyOrder(gridOrder.id, 'copy_bot', { close_sell_model: 'TO_QUOTE' }));
  // A closed bot can still be read by its id.
  const again = await get(api.queryGridOrderBasicByIdWithRestApi(gridOrder.id, 'copy_bot'));
  expect(again.gridOrder).toMatchObject({ isRunning: false });
});

test('creates an arbitrage from the values of its form', async () => {
  const fsaParams = {
    type: 'fsa',
    spotBase: 'BTC',
    spotQuote: 'USDT',
    spotExchange: ownMarket,
    swapBase: 'BTC.PERP',
    swapQuote: 'USDT',
    swapExchange: 'velkor.binance.swap',
    investment: '200',
    leverage: 2,
    direction: 'long',
  };
  // Without `marketParam` and `customParam`, `createOrder` skips the check for spot orders and
  // passes the request on to the function that creates bots. The investment is sent as the text
  // "200" and read back as a number.
  const { orderId = '', orderType } = await get(api.createOrder({ fsaParams }));
  const { gridOrder } = await get(api.queryGridOrderBasicByIdWithRestApi(orderId, orderType));
  expect(gridOrder).toMatchObject({
    ...btc,
    orderType: 'fsa',
    exchangeFSAOrder: { swapBase: 'BTC.PERP', investment: 200, leverage: 2 },
  });
});
