/*
 * Checks how spot orders that consist of several steps continue after a restart: a purchase with a
 * later sale, an edit that cancels and places again, and a sale of a coin through BTC. Each test
 * stops the work at a certain point by losing or holding a response, restarts the app, and
 * compares the orders that exist afterwards. Several tests let another device trade in between,
 * since the app may then only sell what is left of the coins from its own order. Steps that must
 * not happen twice are checked by counting orders or questions.
 */
import { defer, firstValueFrom, map, NEVER, of, switchMap, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { noPrecondition } from '@/change/precondition';
import { createFollowUp } from '@/change/recovery/followUps';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { holdResponse } from '@/network/request/holdResponseForTests';
import * as delayedOrders from '@/order/submit/confirmDelayedOrder';
import { submitOrder } from '@/order/submit/submitOrder';
import { createSpotOrder } from '@/spot/orders/createSpotOrder';
import { offerReplacementFollowUp, editSpotOrder } from '@/spot/orders/editSpotOrder';
import { findSpotOrder } from '@/spot/orders/findSpotOrder';
import * as spotRequests from '@/spot/orders/orderRequests';
import { _convertOrderObservable, getSpotOrder } from '@/spot/orders/orderRequests';
import { sellLaterFollowUp } from '@/spot/screens/quickTrade/sellLaterFollowUp';
import { sellCoins } from '@/wallet/moveToUS/sellCoins';
import { memeCoins } from '../../../sandbox/market/coins';
import { orderPath, remainingOf, restartsForTests, watchNotices } from './restartsForTests';

// The user confirms each alert.
vi.mock('@/component/alert/AlertOb', () => ({ AlertOb: vi.fn(() => of(true)) }));

const { loseNextResponse, restartApp } = restartsForTests();

/** Buys a coin that is to be sold later. The response to the purchase is lost. Returns the coin's orders, newest first. */
const losePurchase = async () => {
  const coin = memeCoins[0]?.name ?? '';
  const meme = pairForTests(`${coin}/USDT`, { amount: 4, precisionCost: 2, precision: 8 });
  const purchase = { symbol: meme, side: 'BUY', orderType: 'MARKET', amount: '50', curPrice: 1 } as const;
  // The user has had such coins before.
  await firstValueFrom(createSpotOrder(purchase));
  // Set up after the earlier purchase, which would otherwise use up the lost response.
  await loseNextResponse(orderPath);
  void submitOrder({
    lockKey: 'spot/order/lost',
    pair: undefined,
    kind: 'spot.quickTrade',
    choice: purchase,
    precondition: noPrecondition('the test confirms nothing'),
    send: createSpotOrder,
    find: findSpotOrder,
    followUp: (order) => createFollowUp(sellLaterFollowUp, order),
  });
  const orders = async () => {
    const pair = { base: coin, quote: 'USDT' };
    // Open orders come before ended ones. A sale that still waits for a buyer is therefore the
    // first entry, ahead of the filled purchases.
    const lists = [true, false].map((isOpen) => firstValueFrom(_convertOrderObservable(pair, isOpen)));
    return (await Promise.all(lists)).flat().map(({ exchangeCustomOrder }) => exchangeCustomOrder);
  };
  // The earlier purchase and the lost one: from here on, the exchange has executed the order
  // although the app doesn't know it.
  await vi.waitFor(async () => expect(await orders()).toHaveLength(2));
  return { meme, orders };
};

test('puts the coins of a lost purchase on sale after a restart', async () => {
  const { orders } = await losePurchase();
  restartApp();
  await vi.waitFor(async () =>
    expect(await orders()).toMatchObject([{ side: 'sell' }, { side: 'buy' }, { side: 'buy' }]),
  );
});

test('puts no older coins on sale after a restart, if another device has sold the bought ones', async () => {
  const { pressNoticeButton } = watchNotices();
  const { meme, orders } = await losePurchase();
  // The newest order is the lost purchase. The coins of the earlier one are deliberately not
  // counted.
  const bought = (await orders())[0]?.filled_amount ?? 0;
  // Another device sells 90% of the bought coins.
  const amount = new SafeDecimal(bought).times(0.9).toFixed(4);
  await firstValueFrom(
    createSpotOrder({ symbol: meme, side: 'SELL', orderType: 'MARKET', amount, curPrice: 1 }),
  );
  restartApp();
  // The notice has a button to put the rest on sale.
  await pressNoticeButton();
  // Two purchases, the sale by the other device, and the new sale.
  await vi.waitFor(async () => expect(await orders()).toHaveLength(4));
  const [newSale, ...earlierOrders] = await orders();
  // If 100 coins were bought and 90 sold elsewhere, at most 10 may be offered. The account holds
  // more because of the earlier purchase, so selling the whole balance would exceed this limit.
  expect(newSale?.amount).toBeLessThanOrEqual(bought * 0.1);
  expect(earlierOrders).toMatchObject([{ side: 'sell' }, { side: 'buy' }, { side: 'buy' }]);
});

test('offers to place the new spot order after a restart, if only the old one was cancelled', async () => {
  const pair = pairForTests('BTC/USDT', { amount: 6 });
  const order = { symbol: pair, side: 'BUY', orderType: 'LIMIT', price: '40000', curPrice: 1 } as const;
  const { id } = await firstValueFrom(createSpotOrder({ ...order, amount: '0.01' }));
  const shown = await firstValueFrom(getSpotOrder(pair.symbol, id));
  if (!shown) throw new Error('There is no order');
  const confirmDelayed = vi.spyOn(delayedOrders, 'confirmDelayedOrder').mockReturnValue(of(true));
  // Taken before the spy replaces it. The mock needs the real function, and would call itself if
  // it looked it up later.
  const { cancelCustomOrder } = spotRequests;
  // The order is cancelled, but the response is lost.
  vi.spyOn(spotRequests, 'cancelCustomOrder').mockImplementation((one) =>
    cancelCustomOrder(one).pipe(switchMap(() => throwError(() => ({ isUnknown: true })))),
  );
  // Not awaited, as the restart is to interrupt the edit. The cancellation reaches the exchange,
  // but the app only sees an error with an unknown outcome.
  void editSpotOrder(
    shown,
    { price: '41000', amount: '0.02' },
    { symbol: pair, available: 1000, askUserToVerify: () => NEVER },
  );
  const isRunning = async () => (await firstValueFrom(getSpotOrder(pair.symbol, id)))?.isRunning;
  // An order that can't be found gives `undefined`, not `false`, so this waits until the order is
  // really shown as ended.
  await vi.waitFor(async () => expect(await isRunning()).toBe(false));
  const { pressNoticeButton } = watchNotices();
  restartApp();
  await pressNoticeButton();
  const open = () => firstValueFrom(_convertOrderObservable({ base: 'BTC', quote: 'USDT' }, true));
  await vi.waitFor(async () =>
    expect((await open())[0]).toMatchObject({ exchangeCustomOrder: { price: 41_000, amount: 0.02 } }),
  );
  // Placing the order late needs exactly one confirmation, as the price can have changed in the
  // meantime.
  expect(confirmDelayed).toHaveBeenCalledOnce();
});

/** Sells XRP for BTC. The BTC is sold for USDT only after `release` is called, as that order needs the received amount. */
const sellThroughBtc = async () => {
  const confirmSale = vi.spyOn(delayedOrders, 'confirmDelayedOrder').mockReturnValue(of(true));
  const pairOf = (name: string) => pairForTests(name, { amount: 4 });
  const endedOrders = async (base: string, quote: string) =>
    (await firstValueFrom(_convertOrderObservable({ base, quote }, false))).map(
      ({ exchangeCustomOrder }) => exchangeCustomOrder,
    );
  // Ended orders from before the sale. `soldAmounts` leaves out as many at the end of its list.
  const { length: earlier } = await endedOrders('BTC', 'USDT');
  const pairs = new Map(['XRP/BTC', 'BTC/USDT'].map((name) => [name, pairOf(name)]));
  // Must be in place before `sellCoins` starts, or the response could pass before it is held.
  const release = holdResponse('/?symbol=XRP/BTC');
  void sellCoins([{ coin: 'XRP', amount: '1500', worth: '0' }], pairs, of(true), () => {});
  // Continues once the response is being held. The sale of XRP can then be read, while the app
  // can't start the sale of BTC yet.
  await release.held;
  // The sale's value less its fee is what arrives as BTC: a value of 0.05678 and a fee of 0.00005
  // give 0.05673, rounded down to 0.0567.
  const [sale] = await endedOrders('XRP', 'BTC');
  return {
    confirmSale,
    release,
    btc: pairOf('BTC/USDT'),
    // Rounded down to the pair's decimals.
    received: new SafeDecimal(sale?.filled_value ?? 0).minus(sale?.fee ?? 0).toDecimalPlaces(4, 1),
    /** Sold amounts of BTC, newest first. */
    soldAmounts: async () => {
      // The list starts with the newest order, so the earlier ones are at its end: with 5 earlier
      // orders and 7 now, the first 2 are kept.
      const orders = await endedOrders('BTC', 'USDT');
      return orders.slice(0, orders.length - earlier).map(({ amount }) => amount);
    },
  };
};

// Another device sells a fraction of the received coins: before the restart, or while the app asks the user to confirm the second
// sale.
test.each<[string, { shareSoldElsewhere: number; isSoldDuringQuestion?: boolean }]>([
  ['all of the received coins', { shareSoldElsewhere: 0 }],
  ['only what another device has left of the received coins', { shareSoldElsewhere: 0.5 }],
  ['nothing, as another device has sold the received coins,', { shareSoldElsewhere: 1 }],
  [
    'nothing, as another device sells the received coins during the question,',
    { shareSoldElsewhere: 1, isSoldDuringQuestion: true },
  ],
])(
  'sells %s after a restart between the two sales of a coin',
  async (_, { shareSoldElsewhere, isSoldDuringQuestion = false }) => {
    const { confirmSale, release, btc, received, soldAmounts } = await sellThroughBtc();
    // Rounded down as well: half of 0.0567 is 0.02835, so 0.0283 is sold elsewhere and 0.0284
    // remains for the app.
    const soldElsewhere = received.times(shareSoldElsewhere).toDecimalPlaces(4, 1).toNumber();
    const order = { symbol: btc, side: 'SELL', orderType: 'MARKET', curPrice: 1 } as const;
    const sellElsewhere = () => createSpotOrder({ ...order, amount: String(soldElsewhere) });
    // In this case the coins disappear after the question was raised but before it is answered
    // with yes. The app must look at what is left once more after the answer.
    if (isSoldDuringQuestion)
      confirmSale.mockImplementation(() => defer(sellElsewhere).pipe(map(() => true)));
    else if (soldElsewhere) await firstValueFrom(sellElsewhere());
    const { pressNoticeButton } = watchNotices();
    // The restart comes before the release, so the second sale can only be made by the restarted
    // app.
    restartApp();
    release();
    const remaining = received.minus(soldElsewhere).toNumber();
    // Without remaining coins, there is nothing to confirm.
    const isUserAsked = remaining > 0 || isSoldDuringQuestion;
    if (isUserAsked) await pressNoticeButton();
    // Leaves out amounts of zero, as no order exists for them. The app's sale comes first because
    // it is newer than the one by the other device.
    const expected = [remaining, soldElsewhere].filter(Boolean);
    await vi.waitFor(async () => expect(await soldAmounts()).toEqual(expected));
    // Enough time to sell them twice by mistake.
    await new Promise((resolve) => setTimeout(resolve, 1000));
    // A second restart must find the follow-up completed, and neither sell nor ask again.
    restartApp();
    await new Promise((resolve) => setTimeout(resolve, 1000));
    expect(await soldAmounts()).toEqual(expected);
    expect(confirmSale).toHaveBeenCalledTimes(isUserAsked ? 1 : 0);
  },
);

test('reports the second sale of a coin after a restart, if its response was lost', async () => {
  const { findNotice } = watchNotices();
  const { confirmSale, release, received, soldAmounts } = await sellThroughBtc();
  // Set up after the sale of XRP, so that the lost response is the one to the sale of BTC.
  await loseNextResponse('/velkorSpotApiHost/order/');
  release();
  await vi.waitFor(async () => expect(await soldAmounts()).toHaveLength(1));
  restartApp();
  await findNotice('Sold. The USDT is in your spot account.');
  // One sale of the full amount: the restarted app has recognized the existing order instead of
  // sending another.
  expect(await soldAmounts()).toEqual([received.toNumber()]);
  // The sale was already made before the restart, so there is nothing left to confirm.
  expect(confirmSale).not.toHaveBeenCalled();
});

test('has nothing left to do after a restart, if the edited spot order was filled', async () => {
  const pair = pairForTests('BTC/USDT', { amount: 6 });
  // Above the market price, so that the order is filled at once.
  const order = { symbol: pair, side: 'BUY', orderType: 'LIMIT', price: '90000', curPrice: 1 } as const;
  const { id } = await firstValueFrom(createSpotOrder({ ...order, amount: '0.01' }));
  const edited = { price: '41000', amount: '0.01' };
  // The cancellation is reported as done, but the order had bought its 0.01 BTC before. A
  // replacement would buy another 0.01, so none may be offered.
  const remaining = await remainingOf(
    offerReplacementFollowUp,
    { old: { id, symbol: pair.symbol }, edited, symbol: pair },
    // The old order has ended.
    { reply: true },
  );
  expect(remaining).toBe('nothing');
});
