/*
 * Takes dual investments through their whole life on a sandbox server: finding a product,
 * investing, leaving early, and collecting what has ended. The tests compare the `end` that the
 * app reports with the server's own records, counts and history, read after the app has acted.
 * Where something has to go wrong, `sandbox.turn` prepares it before the request is sent. The
 * sandbox is shared through one variable that is filled anew before each test.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { dispatch } from '@/base/store/store';
import { createAppLangInfo } from '@/base/texts/createAppLangInfo';
import { loadAllTexts } from '@/base/texts/loadAllTextsForTests';
import { LANGUAGE_LOADED } from '@/base/texts/localeData';
import { ConfigPath } from '@/earn/dual/bot/strategyConfig';
import { DCMV2 } from '@/earn/dual/DCMV2';
import { fixPriceApi, strategyProducts } from '@/earn/dual/products/fixPrice';
import { offeredProducts } from '@/earn/dual/products/offeredProducts';
import { linkedProduct } from '@/earn/dual/products/productId';
import { useGetConfirmConfigData } from '@/earn/dual/strategies/confirmation';
import type { DualProduct } from '@/earn/dual/terms';
import { queries } from '@/network/query/queries';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { loadTexts } from '../../../../scripts/vitest/loadTexts';
import { collectDual } from './collectDual';
import { investDual, requestOf } from './investDual';
import { redeemEarly } from './redeemEarly';
import { investedIn } from './settlementPayouts';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
});
afterEach(() => sandbox.close());

const silent = () => {};
const pair = { base: 'BTC', quote: 'USDXO', currency: 'USDT' };
const productOf = async (dual_type: DualProduct['dual_type']) => {
  const products = await firstValueFrom(DCMV2.queryProductsV2({ ...pair, dual_type }));
  const product = products.findLast(({ is_risk }) => !is_risk);
  if (!product) throw new Error('There is no product');
  return product;
};
/**
 * Not only what still runs: ended investments stay in this list until they are collected, so the
 * tests pick by `settlement_state`. At most 50 are read.
 */
const running = async () => (await firstValueFrom(DCMV2.queryInvestRecordsV2({ limit: 50 }))).records;

test('an investment whose answer is lost is made once', async () => {
  const product = await productOf('DUAL_CURRENCY');
  // The account has investments from the start, so the new one is told by the difference. With 4
  // before, an investment made twice would give 6 instead of 5.
  const before = await running();
  await sandbox.turn('faults', { path: '/FM_HOST/dual/invest', kind: 'lostAnswer', times: 1 });
  const { end } = await investDual({ product, investTag: 'dualCoin', amount: '100' }, silent);
  expect(end).toBe('accepted');
  const after = await running();
  expect(after).toHaveLength(before.length + 1);
  // It is found although only a part of it is filled by then.
  expect(after[0]).toMatchObject({ currency_filled: '50', product_id: product.product_id });
  // Its user knows how much it is before the record does.
  expect(after.slice(0, 1).map(investedIn)).toEqual(['100']);
});

test('an investment that never arrived is not taken for one of another device, if the server stores no request ids', async () => {
  await sandbox.turn('own-ids', { areKnown: false });
  const product = await productOf('DUAL_CURRENCY');
  const choice = { product, investTag: 'dualCoin', amount: '100' } as const;
  // The 300 can't be mistaken for the 100 that is looked for, neither half filled at 150 nor in
  // full.
  await firstValueFrom(DCMV2.invest(requestOf({ ...choice, amount: '300' }), 'another device'));
  await sandbox.turn('faults', { path: '/FM_HOST/dual/invest', kind: 'drop', times: 1 });
  // The sandbox clock isn't moved here, so the app waits in real time. That can outlast the 5
  // seconds that Vitest gives a test by default, hence the limit of 40 seconds.
  expect(await investDual(choice, silent)).toMatchObject({ end: 'unknown' });
}, 40_000);

test('what has ended is collected, all of it, and is history then', async () => {
  const ended = (await running()).filter(({ settlement_state }) => settlement_state === 'SETTLED');
  const { totalReceiveCount } = await firstValueFrom(DCMV2.getUnpaidRecords());
  // Checks the list against the server's count first. If the list lacked an ended investment, the
  // count of 0 further down could not be reached.
  expect(ended).toHaveLength(totalReceiveCount);
  expect(await collectDual(ended, silent)).toMatchObject({ end: 'accepted' });
  expect(await firstValueFrom(DCMV2.getUnpaidRecords())).toMatchObject({ totalReceiveCount: 0 });
  const { records } = await firstValueFrom(DCMV2.queryInvestRecordsV2History({}));
  expect(records.map(({ client_dual_id }) => client_dual_id)).toEqual(
    expect.arrayContaining(ended.map(({ client_dual_id }) => client_dual_id)),
  );
});

test('an investment that may not be collected yet holds up none of the others', async () => {
  const ended = (await running()).filter(({ settlement_state }) => settlement_state === 'SETTLED');
  // A lone investment has no others to hold up, so the test would prove nothing with it.
  expect(ended.length).toBeGreaterThan(1);
  const fault = { path: '/FM_HOST/dual/invest/collect', kind: 'errorCode', code: 40300931, times: 1 };
  await sandbox.turn('faults', fault);
  // One refusal makes the whole `end` refused, while `done` still counts those that went through:
  // 2 of 3, for example.
  expect(await collectDual(ended, silent)).toMatchObject({ end: 'refused', done: ended.length - 1 });
  expect(await firstValueFrom(DCMV2.getUnpaidRecords())).toMatchObject({ totalReceiveCount: 1 });
});

test('an investment that is left early is in the history, too', async () => {
  const order = (await running()).find(({ settlement_state }) => settlement_state === 'UNSETTLED');
  if (!order) throw new Error('Nothing runs');
  expect(await redeemEarly(order, '0')).toMatchObject({ reply: { isSeen: true } });
  const { redeem_state } = await firstValueFrom(DCMV2.queryInvestInfo(order));
  expect(redeem_state).toBe('REDEEMED');
});

test('an investment whose end is not seen yet is on its way, and not paid', async () => {
  const order = (await running()).find(({ settlement_state }) => settlement_state === 'UNSETTLED');
  if (!order) throw new Error('Nothing runs');
  // The app looks at the investment after redeeming it, and it is this look that fails. The
  // request to redeem is accepted all the same, so `end` and `isSeen` differ.
  await sandbox.turn('faults', { path: '/FM_HOST/dual/invest/info', kind: 'errorCode' });
  expect(await redeemEarly(order, '0')).toMatchObject({ end: 'accepted', reply: { isSeen: false } });
});

test('money that is lent for an investment goes back, and what it has earned stays', async () => {
  const activity_type = 'trial_fund';
  const query = { ...pair, dual_type: 'DUAL_CURRENCY', activity_type } as const;
  const [product] = await firstValueFrom(DCMV2.queryVirtualProducts(query));
  if (!product) throw new Error('Nothing is lent');
  const activity = {
    activity_type,
    activity_id: 'trial-1',
    activity_name: 'Trial money',
    invest_amount: '100',
  };
  await investDual({ product, investTag: 'dualCoin', amount: '100', activity }, silent);
  expect(await firstValueFrom(DCMV2.queryVirtualProducts(query))).toEqual([]);
  // The time left until the end, plus 1000 ms to be past it. Before that, the investment would
  // still run and could not be collected.
  sandbox.clock.shift(product.expire_time - Date.now() + 1000);
  const ended = (await running()).filter(({ extra }) => extra?.activity_id === 'trial-1');
  expect(await collectDual(ended, silent)).toMatchObject({ end: 'accepted' });
  const { records } = await firstValueFrom(DCMV2.queryActivityRecordsHistory(10));
  expect(records).toMatchObject([{ settlement_state: 'PAID' }]);
});

test('a bot that waits for a price is offered what the service finds for it, and nothing that misses it', async () => {
  const buying = { ...pair, dual_type: 'DUAL_CURRENCY' } as const;
  const strikes = (await firstValueFrom(DCMV2.queryProductsV2(buying))).map(({ strike }) => Number(strike));
  // The lowest strike is the strictest price that can still be met. With strikes of 90, 95 and 100
  // the price is 90, and products at 95 or 100 would miss it.
  const price = String(Math.min(...strikes));
  const inputs = { price, lowestRate: '0', longestPeriod: '365' };
  const found = await queries.fetch(strategyProducts('price_limit', buying, inputs));
  const wish = { kind: 'price_limit', side: 'DUAL_CURRENCY', inputs, price: undefined } as const;
  const { shown, misses } = offeredProducts(wish, found);
  // An empty list would pass the next check as well, so it is ruled out here.
  expect(shown.length).toBeGreaterThan(0);
  expect(shown.some(misses)).toBe(false);
});

test('products are found by a price in mind, and by the id of a link', async () => {
  const [best, second] = await firstValueFrom(
    fixPriceApi.querySelectProducts({ ...pair, dual_type: 'DUAL_BASE', bound_min: '0.05' }),
  );
  // Rates are compared as numbers, since as texts "9" would come after "10". A missing product
  // gives NaN, which fails the check.
  expect(Number(best?.annualizedValue)).toBeGreaterThanOrEqual(Number(second?.annualizedValue));
  const question = linkedProduct(best?.product_id ?? '');
  if (!question) throw new Error('The id cannot be read');
  expect(await queries.fetch(question)).toMatchObject({ strike: best?.strike });
  // A text that can't be read as an id gives no query at all, so there is nothing to fetch.
  expect(linkedProduct('DROP TABLE')).toBeUndefined();
});

test.each([
  ['the notes of a strategy come from its file', 'en', /^Sells your coin when its price has risen/],
  ['a file that lacks the language gives way to what the app says itself', 'de', /^Ihr Coin bringt Zinsen/],
])('%s', async (_, locale, text) => {
  dispatch(LANGUAGE_LOADED, await createAppLangInfo(locale));
  await loadAllTexts();
  const { result } = renderHook(() => useGetConfirmConfigData(ConfigPath.covered_gain));
  // Waits because the notes may come later than the first render. Each pattern is tied to the
  // start of the note, and there must be just one note.
  await waitFor(() => expect(result.current[0].notes).toEqual([expect.stringMatching(text)]));
  // Loads the usual texts again, so that the language of this row doesn't stay for later tests.
  await loadTexts();
});

test('a time-out of the service itself is no refusal: the money may be invested', async () => {
  const product = await productOf('DUAL_CURRENCY');
  await sandbox.turn('faults', { path: '/FM_HOST/dual/invest', kind: 'errorCode', code: 50401800, times: 1 });
  // Goes past `investDual`, which would turn the error into an `end`, to see what the request
  // itself throws.
  const sent = firstValueFrom(DCMV2.invest(requestOf({ product, investTag: 'dualCoin', amount: '100' })));
  await expect(sent).rejects.toMatchObject({ isUnknown: true });
});
