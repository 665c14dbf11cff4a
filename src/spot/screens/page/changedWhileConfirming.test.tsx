import { defer, firstValueFrom, type Observable, of, throwError } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { verifyOrder } from '@/account/verification/order/verifyOrder';
import { queryAllBotOrdersV5 } from '@/bot/list/listRequests';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { spotPairForTests as symbol } from '@/market/catalogue/pairForTests';
import * as books from '@/market/depth/requestOrderBook';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { SpotLiteApi } from '@/spot/oneClick/SpotLiteApi';
import { _convertOrderObservable } from '@/spot/orders/orderRequests';
import { submitQuickTrade } from '@/spot/screens/quickTrade/submitQuickTrade';
import { submitOneClickOrder } from './submitOneClickOrder';
import { submitSpotOrder } from './submitSpotOrder';
import { submitStopLimit } from './submitStopLimit';

// The price changes while the confirmation is open, before the user confirms.

/** `whileOpen` runs while the confirmation is open, and `text` contains its values. */
const sheet = vi.hoisted(() => ({ whileOpen: async () => {}, text: '' }));
vi.mock('@/order/views/confirmOrder', () => ({
  confirmOrder: ({ note, rows }: { note?: string; rows: readonly { value: string }[] }) =>
    defer(async () => {
      sheet.text = [note, ...rows.map(({ value }) => value)].join(' | ');
      await sheet.whileOpen();
      return true;
    }),
}));

const { movePrice, simulate } = shareExchangeForTests();
// `mayTrade` accepts the declaration that some pairs require. `clearForm` has no form to clear.
const options = { askUserToVerify: verifyOrder, mayTrade: () => of(true), clearForm: () => {} };
const latest = () => firstValueFrom(querySymbolTicker('BTC', 'USDT'));
/** Price when the confirmation opens. */
let price = 0;
const at = (factor: number) => new SafeDecimal(price).times(factor).toFixed(2);

/** Returns a function that changes the price by a factor. */
const move = (factor: number) => async () => {
  await movePrice('BTC', factor);
};
const countOrders = async () => {
  const pair = { base: 'BTC', quote: 'USDT' };
  const lists = await Promise.all([
    ...[true, false].map((isOpen) => firstValueFrom(_convertOrderObservable(pair, isOpen))),
    firstValueFrom(SpotLiteApi.getOrders()).then(({ rows }) => rows),
    firstValueFrom(SpotLiteApi.getHistoryOrders()).then(({ rows }) => rows),
    firstValueFrom(queryAllBotOrdersV5({ orderTypes: ['stop_limit_pro'] })).then(({ orders }) => orders),
  ]);
  return lists.flat().length;
};

beforeEach(async () => {
  price = await latest();
});

const buy = { symbol, side: 'BUY', amount: '100' } as const;
const sell = { symbol, side: 'SELL', amount: '0.01' } as const;
const limit = { symbol, amount: '0.01', orderType: 'LIMIT' } as const;
const oneClick = { slippage: '0.005', isAiSlippage: false };
/** Trades meme coins, which have a confirmation of their own. */
const quick = (trade: typeof buy | typeof sell) => {
  const displayedPrice = price;
  const confirm = (): Observable<boolean> => defer(() => sheet.whileOpen().then(() => true));
  return submitQuickTrade(
    // `isDoubleSell` would add a sale after the purchase.
    { ...trade, isDoubleSell: false },
    { ...options, confirm, displayedPrice: () => displayedPrice, onLimit: () => {} },
  );
};

const rejectedWith = (message: RegExp) => ({
  status: 'rejected',
  error: { message: expect.stringMatching(message) },
});
const expectedOutcomes = {
  sent: { status: 'accepted' },
  priceChanged: rejectedWith(/^Something changed/),
  priceUnknown: rejectedWith(/^Current figures could not be loaded/),
};

// The price rises or falls by 5%. Each order is still sent after one of the two, and rejected after the other: market orders at a
// worse price, the others if the market has passed their limit or trigger price.
test.each<[string, () => Promise<ChangeOutcome>, sentAfter: 'rise' | 'fall']>([
  ['market purchase', () => submitSpotOrder({ ...buy, orderType: 'MARKET' }, options), 'fall'],
  ['market sale', () => submitSpotOrder({ ...sell, orderType: 'MARKET' }, options), 'rise'],
  ['one-click purchase', () => submitOneClickOrder({ ...buy, ...oneClick }, options), 'fall'],
  ['one-click sale', () => submitOneClickOrder({ ...sell, ...oneClick }, options), 'rise'],
  ['meme coin purchase', () => quick(buy), 'fall'],
  ['meme coin sale', () => quick(sell), 'rise'],
  [
    'limit purchase below the price',
    () => submitSpotOrder({ ...limit, side: 'BUY', price: at(0.98) }, options),
    'rise',
  ],
  [
    'post-only sale above the price',
    () => submitSpotOrder({ ...limit, side: 'SELL', price: at(1.02), isPostOnly: true }, options),
    'fall',
  ],
  [
    'stop-loss order',
    () => submitStopLimit({ ...sell, trigger: at(0.97), price: at(0.96) }, options),
    'rise',
  ],
  [
    'stop-limit purchase above the price',
    () => submitStopLimit({ ...limit, side: 'BUY', trigger: at(1.03), price: at(1.04) }, options),
    'fall',
  ],
])('%s: is sent as confirmed, or rejected after a price change', async (_, submit, sentAfter) => {
  for (const [factor, isSent] of [
    [1.05, sentAfter === 'rise'],
    [0.95, sentAfter === 'fall'],
  ] as const) {
    price = await latest();
    const before = await countOrders();
    sheet.whileOpen = move(factor);
    const outcome = await submit();
    expect([factor, outcome]).toMatchObject([factor, expectedOutcomes[isSent ? 'sent' : 'priceChanged']]);
    expect((await countOrders()) - before).toBe(isSent ? 1 : 0);
  }
});

/** Simulates a price server that stops responding while the sheet is open. */
const failPriceRequests = (kind: 'serverError' | 'timeout') => () =>
  simulate('faults', { path: '/tickerHost/get_tickers_index', kind, times: 1 }).then(() => {});

test.each<[string, () => Promise<ChangeOutcome>]>([
  ['market purchase', () => submitSpotOrder({ ...buy, orderType: 'MARKET' }, options)],
  ['one-click sale', () => submitOneClickOrder({ ...sell, ...oneClick }, options)],
  ['meme coin purchase', () => quick(buy)],
  ['stop-loss order', () => submitStopLimit({ ...sell, trigger: at(0.97), price: at(0.96) }, options)],
])('%s: is rejected without a current price, and sent after a small price change', async (_, submit) => {
  const { setInterval } = globalThis;
  // Shortens the timeout of the price request, which RxJS starts with `setInterval`.
  vi.spyOn(globalThis, 'setInterval').mockImplementation((run, time = 0) =>
    setInterval(run, time === 5000 ? 500 : time),
  );
  for (const [whileOpen, result] of [
    [failPriceRequests('serverError'), 'priceUnknown'],
    [failPriceRequests('timeout'), 'priceUnknown'],
    [move(1.002), 'sent'],
    [move(0.998), 'sent'],
  ] as const) {
    price = await latest();
    const before = await countOrders();
    sheet.whileOpen = whileOpen;
    expect(await submit()).toMatchObject(expectedOutcomes[result]);
    expect((await countOrders()) - before).toBe(Number(result === 'sent'));
  }
});

test('sends a limit order although the market has reached its price, or the order book fails to load', async () => {
  const near = () => submitSpotOrder({ ...limit, side: 'BUY', price: at(0.999) }, options);
  // The limit is now 0.4% above the market, so the order trades at once, at its price or a better one. Only more than 1%
  // (`defaultTolerance`) would stop it.
  sheet.whileOpen = move(0.995);
  expect(await near()).toMatchObject(expectedOutcomes.sent);
  expect(sheet.text).toContain('Waits for');
  price = await latest();
  vi.spyOn(books, 'requestOrderBook').mockReturnValue(throwError(() => new Error('silent')));
  expect(await near()).toMatchObject(expectedOutcomes.sent);
  // Whether the order waits is unknown.
  expect(sheet.text).not.toContain('Waits for');
});

test('without a confirmation, rejects an order if the price is worse than the one in the form', async () => {
  // Turns confirmations off.
  SetAppPreferences('spotTradeOrder', false);
  onTestFinished(() => SetAppPreferences('spotTradeOrder', true));
  const submit = (displayedPrice: number) =>
    submitSpotOrder({ ...buy, orderType: 'MARKET' }, { ...options, displayedPrice });
  // The price is now 10% higher than in the form.
  expect(await submit(price * 0.91)).toMatchObject(expectedOutcomes.priceChanged);
  expect(await submit(price)).toMatchObject(expectedOutcomes.sent);
  // Without a price in the form, the order is always confirmed.
  sheet.whileOpen = move(1.05);
  expect(await submit(0)).toMatchObject(expectedOutcomes.priceChanged);
});

test('shows whether the trigger of a stop-limit order is above or below the price', async () => {
  sheet.whileOpen = async () => {};
  await submitStopLimit({ ...sell, trigger: at(0.97), price: at(0.96) }, options);
  expect(sheet.text).toContain('≤ ');
});
