/*
 * Creates arbitrage bots in a local sandbox, which starts once and is shared by the tests. The
 * dependencies must point to its origin before a request is sent, hence the setup in `beforeAll`.
 * One test places orders at the minimum, the other checks the refusal of a pair.
 */
import { firstValueFrom } from 'rxjs';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { queryMinInvest } from '@/bot/arbitrage/minInvestment';
import { type ArbitrageForm, getCreateOrderRequest, verifyOrder } from '@/bot/arbitrage/request';
import { createOrder } from '@/bot/create/createOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../sandbox/startSandbox';

let sandbox: Sandbox;
beforeAll(async () => {
  // Months count from 0 in `Date.UTC`, so 5 is June.
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

const btc = pairForTests('BTC/USDT');
const perpetual = pairForTests('BTC.PERP/USDT');
const arbitrage: Omit<ArbitrageForm, 'invest'> = {
  orderType: 'fsa',
  spotSymbol: btc,
  swapSymbol: perpetual,
  isValidSymbol: true,
  minInvest: '0',
  balance: '100000',
  leverage: 2,
};
const coinMargined = { spotSymbol: btc, swapSymbol: { base: 'BTC.CMSWAP', quote: 'USD' } };

test.each([1, 2, 10])(
  'an arbitrage with a leverage of %s can be started with the minimum of its form',
  async (leverage) => {
    // The smallest amount costs 0.00001 × 70000 = 0.7, so the limit of 5 is the stricter one.
    const limit = { amount: { min: '0.00001' }, cost: { min: '5' }, spending: { min: '5' } };
    const prices = { spotPrice: '70000', perpetualPrice: '70000' };
    const pairs = { spot: { ...btc, limit }, perpetual: { ...perpetual, limit } };
    // Both orders are already under way when the list is built. If one fails, `Promise.all`
    // rejects and the test fails.
    const started = [
      { ...arbitrage, leverage, invest: queryMinInvest({ ...pairs, ...prices, leverage }) },
      // Coin-margined arbitrages have no leverage, and 200 dollars are the fixed minimum for bitcoin.
      { ...arbitrage, ...coinMargined, orderType: 'cm_fsa', leverage: 1, invest: '200' },
    ].map((form) => firstValueFrom(createOrder({ fsaParams: getCreateOrderRequest(form) })));
    for (const { orderId } of await Promise.all(started)) expect(orderId).toBeDefined();
  },
);

test('rejects an arbitrage if one of its pairs is under maintenance', async () => {
  const markets = { spotSymbol: btc, perpetual };
  expect(await firstValueFrom(verifyOrder(markets))).toBe(true);
  // Each of the two markets is checked. In the sandbox, this pair is under maintenance.
  const maintained = pairForTests('DOT/BTC');
  // Replaces one market at a time and keeps the other, which passed above, so a rejection can only
  // come from the replaced one.
  for (const one of [{ spotSymbol: maintained }, { perpetual: maintained }])
    await expect(firstValueFrom(verifyOrder({ ...markets, ...one }))).rejects.toMatchObject({
      message: 'symbol_under_maintenance_cannot_trade',
    });
});
