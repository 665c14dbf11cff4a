/*
 * Creates bots on a sandbox server and compares what the form code calculates beforehand with what
 * the server does. Each test turns a form into a request with `getCreateOrderRequest` and sends it
 * through `createOrder`. The server's answer, the bot's open orders or its stored data then
 * confirm the minimum investment, the price levels or the predicted split of the investment.
 */
import { firstValueFrom, from } from 'rxjs';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { botData } from '@/bot/card/botState';
import { readBot } from '@/bot/change/readBot';
import { checkGridOrderCanCreate } from '@/bot/create/checks/gridChecks';
import { createOrder } from '@/bot/create/createOrder';
import { _queryGridOrderOpenOrdersWithRestApi } from '@/bot/detail/records/exchangeOrders';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { defaultSymbol as symbol } from '@/market/selection/defaultSymbols';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';
import { queryFeeRate } from './feeRate';
import type { GridForm } from './gridForm';
import { checkMinInvest } from './gridQueries';
import { initialFundsOf } from './initialFunds';
import { gridLevels } from './levels';
import { getCreateOrderRequest } from './spotGrid';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  // Needs the origin of a running sandbox, so it must follow the start. Each test gets its own
  // sandbox and therefore sees no bots of the others.
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

/**
 * The first test recognises the long side by identity (`side === long`), so its rows must pass
 * these objects, not copies.
 */
const [long, short] = [
  { trend: 'long', earnCoin: 'USDT' },
  { trend: 'short', earnCoin: 'BTC' },
];
test.each([
  ['gridV3', long],
  ['gridV4', long],
  ['grid_v5', long],
  ['gridShort', short],
])('a %s can be started with the minimum investment, but not with less', async (botType, side) => {
  const form: GridForm = {
    botType,
    symbol,
    top: '90000',
    bottom: '45000',
    count: '60',
    gridType: 'geometric',
    ...side,
    invest: '',
    currentPrice: '70000',
  };
  const feeRate = await firstValueFrom(from(queryFeeRate(symbol).queryFn()));
  // With a rate of 0, the minimum would not show whether fees are included.
  expect(Number(feeRate)).toBeGreaterThan(0);
  const minInvestment = await firstValueFrom(from(checkMinInvest(form, feeRate).queryFn()));
  const start = (invest: string) =>
    firstValueFrom(createOrder({ gridProParam: getCreateOrderRequest({ ...form, invest }) }));
  expect(await start(String(minInvestment))).toMatchObject({ orderType: botType });

  // The displayed minimum is 5 % above that of the server. Long grids invest USDT, short ones BTC with up to 8 decimals.
  const tooLittle = (Number(minInvestment) / 1.06).toFixed(side === long ? 2 : 8);
  // If the server's minimum were 100, 105 would be displayed and 105 / 1.06 ≈ 99.06 sent: less
  // than 1 % too little.
  await expect(start(tooLittle)).rejects.toMatchObject({ message: expect.stringContaining('at least') });
  // The form's check must refuse the same amount, but it emits a result with a reason where
  // `createOrder` rejects.
  const request = getCreateOrderRequest({ ...form, invest: tooLittle });
  const checkResult = checkGridOrderCanCreate({
    ...request,
    hm_order_type: botType,
    symbol,
    market: 'velkor.v2',
  });
  expect(await firstValueFrom(checkResult)).toMatchObject({ result: false, reason: 'INSUFFICIENT_INVEST' });
});

test('a bot trades at the levels that the form has calculated', async () => {
  // Ten levels in steps of 5000, so the current price of 70000 is exactly one of them and gets no
  // order.
  const range = { top: '90000', bottom: '45000', count: '10', gridType: 'arithmetic' };
  const form = { ...range, ...long, botType: 'grid_v5', symbol, invest: '5000', currentPrice: '70000' };
  const { orderId = '' } = await firstValueFrom(createOrder({ gridProParam: getCreateOrderRequest(form) }));
  const orders = await firstValueFrom(_queryGridOrderOpenOrdersWithRestApi(orderId, 'grid_v5'));
  const prices = orders.map(({ exchangeCustomOrder: order }) => order?.price ?? 0);
  const lines = gridLevels(range)?.levels.map(Number) ?? [];
  // All levels except the one at the price.
  expect(prices).toHaveLength(9);
  // Each order price must be among the levels, in whatever order. An order without a price counts
  // as 0, which is no level, and fails here.
  expect(lines).toEqual(expect.arrayContaining(prices));
});

test.each(['30', '12'])(
  'predicts the unused part of the investment for a grid with %s levels and a low precision',
  async (count) => {
    // `amount: 1` rounds order sizes down to steps of 0.1 ETH. A size of 0.18 would become 0.1 and
    // leave about 44 % of the investment unused.
    const coarse = pairForTests('ETH/BTC', { precision: 6, amount: 1 });
    const fee = await firstValueFrom(from(queryFeeRate(coarse).queryFn()));
    const range = {
      top: '0.06',
      bottom: '0.03',
      count,
      gridType: 'geometric',
      trend: 'long',
      earnCoin: 'BTC',
    };
    const form = { ...range, botType: 'grid_v5', symbol: coarse, invest: '0.2', currentPrice: '0.039', fee };
    const { orderId: id = '' } = await firstValueFrom(
      createOrder({ gridProParam: getCreateOrderRequest(form) }),
    );
    const bot = await firstValueFrom(readBot({ id, orderType: 'grid_v5' }));
    // A missing field becomes NaN, which fails the comparisons below.
    const numberIn = (name: string) => Number(bot && botData(bot)[name]);
    const price = numberIn('open_price');
    // Uses the price at which the bot opened instead of the form's 0.039, as the split into buy
    // and sell orders depends on it.
    const opening = initialFundsOf({ ...form, currentPrice: price });
    // The bot's buy orders cost `quote_need`. The rest of `quote_amount` is unused.
    expect(opening?.idle.toNumber()).toBeCloseTo(numberIn('quote_amount') - numberIn('quote_need'), 6);
    expect(opening?.baseShare.toNumber()).toBeCloseTo((numberIn('base_amount') * price) / 0.2, 6);
  },
);
