/*
 * Runs the app's dual investment code against a sandbox server and checks what the app concludes
 * when a response is lost, a request is dropped or the server answers with an error. The order
 * tests take a product or an order from the server, let the app act and read the server's records
 * again, so that the reported outcome is held against what really happened. A fault has to be
 * armed before the request it is meant for.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom, map, type Observable } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { dispatch } from '@/base/store/store';
import { createAppLangInfo } from '@/base/texts/createAppLangInfo';
import { loadAllTexts } from '@/base/texts/loadAllTextsForTests';
import { LANGUAGE_LOADED } from '@/base/texts/localeData';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { ConfigPath } from '@/earn/dual/bot/strategyConfig';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { fixPriceApi, strategyProducts } from '@/earn/dual/products/fixPrice';
import { offeredProducts } from '@/earn/dual/products/offeredProducts';
import { linkedProduct } from '@/earn/dual/products/productId';
import { useGetConfirmConfigData } from '@/earn/dual/strategies/confirmation';
import { createDualBot } from '@/earn/dual/strategies/createOrder';
import { startDualBot } from '@/earn/dual/strategies/startDualBot';
import type { DualProduct } from '@/earn/dual/terms';
import { queries } from '@/network/query/queries';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { loadTexts } from '../../../../scripts/vitest/loadTexts';
import { collectDual } from './collectDual';
import { investDual, requestOf } from './investDual';
import { orderedAmountOf } from './payouts';
import { redeemEarly } from './redeemEarly';

let sandbox: Sandbox;
// Signing in needs the origin of the sandbox, so the server has to run first. Each test gets a new
// server, so that orders, faults and clock shifts of one test don't reach the next.
beforeEach(async () => {
  sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

const ignoreOutcome = () => {};
/** "USDXO" is the currency of the index price. */
const pair = { base: 'BTC', quote: 'USDXO', currency: 'USDT' };
const productOf = async (dual_type: DualProduct['dual_type']) => {
  const products = await firstValueFrom(DCMV2.queryProductsV2({ ...pair, dual_type }));
  // `is_risk`: the strike is very close to the market price.
  const product = products.findLast(({ is_risk }) => !is_risk);
  if (!product) throw new Error('There is no product');
  return product;
};
/** Investments that run, or whose payout isn't collected yet. */
const loadUncollectedOrders = async () =>
  (await firstValueFrom(DCMV2.queryInvestRecordsV2({ limit: 50 }))).records;

/**
 * `path` must be the one that `invest` sends to, or the armed fault would hit nothing and the test
 * would check an ordinary order.
 */
interface Investing {
  path: string;
  invest: (product: DualProduct, amount: string) => Promise<ChangeOutcome>;
  /** Sends the request as another device would, without recording it on this one. */
  investElsewhere: (product: DualProduct, amount: string) => Observable<unknown>;
}
/** The bot can start with any product, as its highest buying price is far above the market. */
const botOf = (product: DualProduct, amount: string) =>
  ({ kind: 'cycle_buy', product, amount, inputs: { buyPrice: '1000000' }, reinvests: true }) as const;

test('invests once if the response is lost', async () => {
  const product = await productOf('DUAL_CURRENCY');
  const ordersBefore = await loadUncollectedOrders();
  // Only one request to this path loses its response. If the app sent another and the server took
  // it for a new order, the count below would rise by 2.
  await sandbox.simulate('faults', { path: '/FM_HOST/dual/invest', kind: 'lostResponse', times: 1 });
  const { status } = await investDual({ product, investTag: 'dualCoin', amount: '100' }, ignoreOutcome);
  expect(status).toBe('accepted');
  const ordersAfter = await loadUncollectedOrders();
  expect(ordersAfter).toHaveLength(ordersBefore.length + 1);
  // The order is found although it is only partly filled.
  expect(ordersAfter[0]).toMatchObject({ currency_filled: '50', product_id: product.product_id });
  // The amount is known from the request before the order is filled.
  expect(ordersAfter.slice(0, 1).map(orderedAmountOf)).toEqual(['100']);
});

test.each<[string, Investing]>([
  [
    'a single investment',
    {
      path: '/FM_HOST/dual/invest',
      invest: (product, amount) => investDual({ product, investTag: 'dualCoin', amount }, ignoreOutcome),
      investElsewhere: (product, amount) =>
        // The last argument is the id of the request.
        DCMV2.invest(requestOf({ product, investTag: 'dualCoin', amount }), 'another device'),
    },
  ],
  [
    'a bot',
    {
      path: '/FM_HOST/dual_auto/invest',
      invest: (product, amount) => startDualBot(botOf(product, amount), ignoreOutcome),
      investElsewhere: (product, amount) => createDualBot(botOf(product, amount), 'another device'),
    },
  ],
])(
  'without request ids, a lost response is found by its amount: %s',
  async (_, { path, invest, investElsewhere }) => {
    // Must come before the first order. From here on, an order can't be recognised by its id,
    // which leaves its amount to go by.
    await sandbox.simulate('own-ids', { areKnown: false });
    const product = await productOf('DUAL_CURRENCY');
    // The server fills half of an order at once, and the rest within 10 seconds. Records only contain the filled amount, so the app
    // has to wait for the rest before it can compare amounts.
    const fillOrdersInASecond = () => setTimeout(() => sandbox.clock.shift(10_000), 1000);

    // Another device orders 150 of the same product. The request for 100 never arrives, and must not be taken for that order.
    await firstValueFrom(investElsewhere(product, '150'));
    // The order for 150 shows 75 at first and 150 once it is filled. Neither is 100, so the app
    // finds nothing that could be its own.
    await sandbox.simulate('faults', { path, kind: 'drop', times: 1 });
    // Set before `invest` is awaited, because the clock has to move while `invest` is still
    // waiting for the fill. After 1 real second the sandbox jumps 10 seconds ahead.
    fillOrdersInASecond();
    // The outcome is unknown and not rejected, as finding no order doesn't prove that the server
    // refused it.
    expect(await invest(product, '100')).toMatchObject({ status: 'unknown' });

    // The request for 120 arrives, but its response is lost.
    await sandbox.simulate('faults', { path, kind: 'lostResponse', times: 1 });
    // The new order starts half filled too, at 60, so the clock has to be moved a second time
    // before 120 can be found.
    fillOrdersInASecond();
    expect(await invest(product, '120')).toMatchObject({ status: 'accepted' });
  },
);

test('collecting all ended investments moves them to the history', async () => {
  const settledOrders = (await loadUncollectedOrders()).filter(
    ({ settlement_state }) => settlement_state === 'SETTLED',
  );
  const { totalReceiveCount } = await firstValueFrom(DCMV2.getUnpaidRecords());
  // The server counts for itself what is ready to be collected. Equal numbers show that the list,
  // which is limited to 50, has left nothing out.
  expect(settledOrders).toHaveLength(totalReceiveCount);
  expect(await collectDual(settledOrders, ignoreOutcome)).toMatchObject({ status: 'accepted' });
  expect(await firstValueFrom(DCMV2.getUnpaidRecords())).toMatchObject({ totalReceiveCount: 0 });
  const { records } = await firstValueFrom(DCMV2.queryInvestRecordsV2History({}));
  // The history may hold other orders as well, in any sequence, so the ids only have to be
  // contained in it.
  expect(records.map(({ client_dual_id }) => client_dual_id)).toEqual(
    expect.arrayContaining(settledOrders.map(({ client_dual_id }) => client_dual_id)),
  );
});

test('collects all other investments if the server rejects one', async () => {
  const settledOrders = (await loadUncollectedOrders()).filter(
    ({ settlement_state }) => settlement_state === 'SETTLED',
  );
  // With a single ended order, `done` would be 0 whether or not the app goes on after a rejection.
  expect(settledOrders.length).toBeGreaterThan(1);
  // The code means that the user must verify their identity first.
  const fault = { path: '/FM_HOST/dual/invest/collect', kind: 'errorCode', code: 40300931, times: 1 };
  // One collect request fails. With 3 ended orders, the app has to report 2 as done, and the
  // server has to keep 1 as unpaid.
  await sandbox.simulate('faults', fault);
  expect(await collectDual(settledOrders, ignoreOutcome)).toMatchObject({
    status: 'rejected',
    done: settledOrders.length - 1,
  });
  expect(await firstValueFrom(DCMV2.getUnpaidRecords())).toMatchObject({ totalReceiveCount: 1 });
});

test('redeems an investment early', async () => {
  const order = (await loadUncollectedOrders()).find(
    ({ settlement_state }) => settlement_state === 'UNSETTLED',
  );
  if (!order) throw new Error('Nothing runs');
  // "0" accepts any payout.
  expect(await redeemEarly(order, '0')).toMatchObject({ reply: { isPayoutReceived: true } });
  // `order` was read before the redemption and still has the old state, so it is read again.
  const { redeem_state } = await firstValueFrom(DCMV2.queryInvestInfo(order));
  expect(redeem_state).toBe('REDEEMED');
});

test('early redemption reports the payout as pending while the order can’t be read', async () => {
  const order = (await loadUncollectedOrders()).find(
    ({ settlement_state }) => settlement_state === 'UNSETTLED',
  );
  if (!order) throw new Error('Nothing runs');
  // The fault hits reading a single order, not redeeming it. The redemption is therefore accepted,
  // while the app can't confirm that the payout has arrived.
  await sandbox.simulate('faults', { path: '/FM_HOST/dual/invest/info', kind: 'errorCode' });
  expect(await redeemEarly(order, '0')).toMatchObject({
    status: 'accepted',
    reply: { isPayoutReceived: false },
  });
});

// Both rows make the same redemption on another device; only the payout that the user confirmed
// differs. Any payout reaches 0, so the redemption that is found will do. It doesn't reach
// 1000000, so it can't be the one the user agreed to.
test.each([
  ['is accepted if the payout is as confirmed', '0', 'accepted'],
  ['is rejected if another device got less', '1000000', 'rejected'],
])('an early redemption whose response was lost %s', async (_, confirmedPayout, status) => {
  const order = (await loadUncollectedOrders()).find(
    ({ settlement_state }) => settlement_state === 'UNSETTLED',
  );
  if (!order) throw new Error('Nothing runs');
  // Taken before the spy replaces the method, so that the mock can still reach the server. The
  // mock serves one call; later calls use the real method again.
  const { redeem } = DCMV2;
  // This request never arrives. Another device accepts any payout.
  vi.spyOn(DCMV2, 'redeem').mockImplementationOnce((request) =>
    redeem({ ...request, redeem_amount: '0' }, 'another device').pipe(
      map(() => {
        // Thrown only after the server has answered, so the order is redeemed by then. `fetch`
        // also fails with a TypeError when the network breaks, so this looks like an ordinary lost
        // response.
        throw new TypeError('The response is lost');
      }),
    ),
  );
  expect(await redeemEarly(order, confirmedPayout)).toMatchObject({ status });
});

test('trial money can be invested once, and is collected after the end', async () => {
  const activity_type = 'trial_fund';
  const query = { ...pair, dual_type: 'DUAL_CURRENCY', activity_type } as const;
  const [product] = await firstValueFrom(DCMV2.queryVirtualProducts(query));
  if (!product) throw new Error('Nothing is lent');
  // The id of the activity goes out with the investment and comes back in `extra`, by which the
  // order is found later.
  const trialMoney = {
    activity_type,
    activity_id: 'trial-1',
    activity_name: 'Trial money',
    coin: 'USDT',
    invest_amount: '100',
  };
  await investDual({ product, investTag: 'dualCoin', amount: '100', trialMoney }, ignoreOutcome);
  expect(await firstValueFrom(DCMV2.queryVirtualProducts(query))).toEqual([]);
  // Moves the sandbox to one second past the end of the product. For one that ends in 2 days, this
  // is 172,800,000 + 1000 ms.
  sandbox.clock.shift(product.expire_time - Date.now() + 1000);
  const trialOrders = (await loadUncollectedOrders()).filter(({ extra }) => extra?.activity_id === 'trial-1');
  expect(await collectDual(trialOrders, ignoreOutcome)).toMatchObject({ status: 'accepted' });
  const { records } = await firstValueFrom(DCMV2.queryActivityRecordsHistory(10));
  // The array has to match in length too, so the history must hold this one record and no other.
  expect(records).toMatchObject([{ settlement_state: 'PAID' }]);
});

test('a bot with a target price offers only products that reach it', async () => {
  const buying = { ...pair, dual_type: 'DUAL_CURRENCY' } as const;
  const strikes = (await firstValueFrom(DCMV2.queryProductsV2(buying))).map(({ strike }) => Number(strike));
  // The target is the lowest strike, so only products with this strike reach it.
  const price = String(Math.min(...strikes));
  // A rate of 0 and a period of 365 days are wide limits, so that the price decides what is found.
  const inputs = { price, lowestRate: '0', longestPeriod: '365' };
  const foundProducts = await queries.fetch(strategyProducts('price_limit', buying, inputs));
  // A target price can be compared without the market price.
  const criteria = { kind: 'price_limit', side: 'DUAL_CURRENCY', inputs, marketPrice: undefined } as const;
  const { displayedProducts, missesTarget } = offeredProducts(criteria, foundProducts);
  // The next check needs this one, as `some` is false for an empty list and would pass without any
  // products.
  expect(displayedProducts.length).toBeGreaterThan(0);
  expect(displayedProducts.some(missesTarget)).toBe(false);
});

test('finds products by a target distance, and by the id in a link', async () => {
  const [best, second] = await firstValueFrom(
    // The strike is at least 5% above the market price.
    fixPriceApi.querySelectProducts({ ...pair, dual_type: 'DUAL_BASE', bound_min: '0.05' }),
  );
  // The higher rate comes first. With fewer than two products, one side is NaN and the check
  // fails, so a short answer can't pass unnoticed.
  expect(Number(best?.annualizedValue)).toBeGreaterThanOrEqual(Number(second?.annualizedValue));
  const query = linkedProduct(best?.product_id ?? '');
  if (!query) throw new Error('The id cannot be read');
  expect(await queries.fetch(query)).toMatchObject({ strike: best?.strike });
  expect(linkedProduct('DROP TABLE')).toBeUndefined();
});

test.each([
  ['shows the notes of a strategy from its file', 'en', /^Sells your coin when its price has risen/],
  [
    'falls back to the app’s own notes if the file lacks the language',
    'de',
    /^Sie können für Ihren Coin weniger/,
  ],
])('%s', async (_, locale, text) => {
  dispatch(LANGUAGE_LOADED, await createAppLangInfo(locale));
  await loadAllTexts();
  const { result } = renderHook(() => useGetConfirmConfigData(ConfigPath.covered_gain));
  // The notes may arrive after the first render, hence the wait. The list has to hold exactly one
  // note, and it has to start with the expected words.
  await waitFor(() => expect(result.current[0].notes).toEqual([expect.stringMatching(text)]));
  // Restores English for the other tests.
  await loadTexts();
});

test('a timeout reported by the server counts as an unknown outcome, not as a rejection', async () => {
  const product = await productOf('DUAL_CURRENCY');
  await sandbox.simulate('faults', {
    path: '/FM_HOST/dual/invest',
    kind: 'errorCode',
    code: 50401800,
    times: 1,
  });
  // Sends the request itself instead of calling `investDual`, so that the error is seen as it is
  // thrown and not as an outcome.
  const pendingResponse = firstValueFrom(
    DCMV2.invest(requestOf({ product, investTag: 'dualCoin', amount: '100' })),
  );
  // `isUnknown` tells callers that the order may exist, so they can't treat the error as proof
  // that nothing was invested.
  await expect(pendingResponse).rejects.toMatchObject({ isUnknown: true });
});
