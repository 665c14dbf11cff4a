/*
 * Drives the order form as a user does and compares what its confirmation sheet says with the
 * orders that exist afterwards. Orders outlast the test that placed them, so their ids are noted
 * before each test and only later ones count as new. A typical test sets preferences, opens the
 * form, fills it, presses the button once it is enabled and then reads or confirms the sheet.
 * Tests of a refusal either change the exchange while the sheet is open or expect that no sheet
 * opens.
 */
import { screen, waitFor, within } from '@testing-library/react';
import { firstValueFrom, map, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { listForTests } from '@/futures/account/listForTests';
import { postCustomOrder } from '@/futures/open/byHand/postOrder';
import { getHistoryOrders } from '@/futures/orders/customOrders';
import { waitingTriggers } from '@/futures/orders/triggerRequests';
import * as requests from '@/futures/requests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { requestOrderBook } from '@/market/depth/requestOrderBook';
import { dataOf, recordsOf } from '@/network/answer/fields';
import { holdResponse } from '@/network/request/holdResponseForTests';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { OrderForm } from './OrderForm';

const symbol = pairForTests('BTC.PERP/USDT', {
  amount: 6,
  precision: 2,
  precisionCost: 2,
  limit: { spending: { min: '5', max: '100000' }, amount: { min: '0.0001', max: '10' } },
});

/**
 * `turn` changes the exchange without the form's doing: here its leverage, its price or its clock.
 */
const { turn } = shareExchangeForTests({ isEnableManualAccount: true });
/** The orders that earlier tests have left. */
let older: readonly unknown[] = [];
/** Those that wait, and those that a moving price has filled already. */
const allOrders = async () => {
  // Active orders are read before the history, so an order that fills between the two requests
  // isn't missed by both.
  const orders = await listForTests('/orders/active', 'orders');
  const { rows } = await firstValueFrom(getHistoryOrders());
  return [...orders, ...rows.map(({ origin }) => origin)];
};
beforeEach(async () => {
  // A test that needs another type sets it again before it opens the form.
  SetAppPreferences('orderType', 'limit');
  older = (await allOrders()).map(({ id }) => id);
  // The form gives up a book that is slow to come: the line to it stands first.
  await firstValueFrom(requestOrderBook({ ...symbol, limit: 10 }));
});
afterEach(() => {
  // Preferences and sheets outlast a test, so what the tests change is put back here; the order
  // type is set anew before each one.
  SetAppPreferences('tpslSwitch', false);
  SetAppPreferences('futuresPercentageRateSetting', 'slider');
  discardSheets();
});

/**
 * Asks for both lists again on each call, so it can also be polled inside waitFor.
 */
const newOrders = async () => (await allOrders()).filter(({ id }) => !older.includes(id));

const openForm = (pair = symbol) =>
  openPageForTests({ Home: () => 'Home', Form: () => <OrderForm symbol={pair} /> }, 'Form');
/** The button that sends, once all that an order needs is known. */
const readyButton = async () => {
  // A name given as a string has to match in full, so this helper serves purchases only; the test
  // of a split sale looks up its button itself.
  const button = await screen.findByRole('button', { name: 'Buy / long' });
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  return button;
};
/**
 * Presses nothing itself: a test can change the exchange between the opening of the sheet and the
 * click on `yes`. The pattern asks for an amount with its unit at the end, as in "Buy 0.01 BTC".
 */
const confirm = async () => {
  const sheet = await screen.findByRole('dialog', { name: 'Buy / long' });
  return { sheet, yes: within(sheet).getByRole('button', { name: /^Buy .*\d (USDT|BTC)$/ }) };
};
// In words alone: the check has no code for support.
const changed = /^Something changed while you were looking/;

/** Types over the price that the book has suggested. */
const typePrice = async (user: Awaited<ReturnType<typeof openForm>>, name: string, price: string) => {
  const field = await screen.findByRole('textbox', { name });
  // Any digit shows that the suggestion has arrived. Without this wait, the test could type into a
  // field that is still empty and never replace a suggested price.
  await waitFor(() => expect(field).toHaveProperty('value', expect.stringMatching(/\d/)));
  await user.clear(field);
  await user.type(field, price);
};

/** The form with an order to buy far below the market. */
const fillForm = async () => {
  const user = await openForm();
  await typePrice(user, 'Price', '40000');
  // 400 USDT at 40,000 make 0.01 BTC, the quantity that the first test expects.
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '400');
  return { user, button: await readyButton() };
};

test('two quick taps make one order, which is what the sheet said', async () => {
  const { user, button } = await fillForm();
  // A second sheet from the second tap would not go unnoticed: findByRole fails when two dialogs
  // match.
  await user.dblClick(button);
  const { sheet, yes } = await confirm();
  expect(sheet.textContent).toContain('40,000');
  expect(sheet.textContent).toContain('0.01 BTC');
  await user.dblClick(yes);
  await screen.findByText('Order placed');
  // toMatchObject also compares the length of an array, so a second order would fail here.
  expect(await newOrders()).toMatchObject([{ side: 'BUY', price: '40000', qty: '0.01' }]);
});

test('a market order takes the amount that was typed for a limit order', async () => {
  const { user } = await fillForm();
  await user.click(screen.getByRole('button', { name: /^Order type/ }));
  await user.click(await screen.findByText('Market'));
  await user.click(await readyButton());
  const { sheet } = await confirm();
  // textContent joins labels and values without spaces. The 400 is still there because a change of
  // type empties the amount only to or from a split order.
  expect(sheet.textContent).toContain('Order typeMarketValue400 USDT');
});

test('the sheet of a split order tells what all of its parts cost', async () => {
  const { user } = await fillForm();
  await user.click(screen.getByRole('button', { name: /^Order type/ }));
  await user.click(await screen.findByText('Split order'));
  await user.type(await screen.findByRole('textbox', { name: 'Lowest price' }), '40000');
  await user.type(screen.getByRole('textbox', { name: 'Highest price' }), '41000');
  await user.type(screen.getByRole('textbox', { name: 'Number of orders' }), '2');
  // The change to a split order has emptied the amount, so it is typed again, now for each part.
  const amount = screen.getByRole('textbox', { name: /^Amount of each/ });
  await user.clear(amount);
  await user.type(amount, '400');
  await user.click(await readyButton());
  const { sheet } = await confirm();
  // Both parts together are worth 800 USDT, and the cost is a tenth of that. One part alone would
  // give 40.
  expect(sheet.textContent).toContain('Cost80 USDT');
});

test('the maximum of a split order keeps its amount while the lowest price is replaced', async () => {
  SetAppPreferences('orderType', 'grid');
  // With this setting the share is chosen by radio buttons such as 100%.
  SetAppPreferences('futuresPercentageRateSetting', 'tradeButton');
  const user = await openForm();
  const lowest = screen.getByRole('textbox', { name: 'Lowest price' });
  await user.type(lowest, '40000');
  await user.type(screen.getByRole('textbox', { name: 'Highest price' }), '41000');
  await user.type(screen.getByRole('textbox', { name: 'Number of orders' }), '2');
  // At the highest price alone, the balance buys fewer coins.
  await user.click(screen.getByRole('button', { name: /^Unit of the amount/ }));
  await user.click(await screen.findByRole('radio', { name: 'BTC' }));
  await readyButton();
  await user.click(await screen.findByRole('radio', { name: '100%' }));
  const amount = screen.getByRole('textbox', { name: /^Amount of each/ });
  const { value } = amount as HTMLInputElement;
  // Without this check, an amount that stayed empty all along would pass the comparison at the
  // end.
  expect(Number(value)).toBeGreaterThan(0);
  await user.clear(lowest);
  // With the lowest price gone, only 41,000 is left to reckon with, and the amount must not be
  // reckoned anew from that.
  expect(amount).toHaveProperty('value', value);
});

test('a leverage that was changed on another device meanwhile stops the order', async () => {
  const { user, button } = await fillForm();
  await user.click(button);
  const { yes } = await confirm();
  // The sheet is already open with the old leverage, so the difference has to be noticed when
  // `yes` is pressed.
  await turn('futures/leverage', { symbol: symbol.symbol, leverage: 20 });
  await user.click(yes);
  await screen.findByText(changed);
  expect(await newOrders()).toEqual([]);
});

test('an order that follows the book goes out with the level and the end that its sheet says', async () => {
  const { user } = await fillForm();
  await user.click(await screen.findByRole('button', { name: 'Best price of the order book' }));
  await user.click(await screen.findByRole('button', { name: 'Price level: Other side 1' }));
  await user.click(await screen.findByRole('radio', { name: 'Own side 5' }));
  await user.click(await screen.findByRole('checkbox', { name: 'Follow the book' }));
  await user.click(await readyButton());
  const { sheet, yes } = await confirm();
  // If the sheet reads otherwise, both texts stay empty and become 0, so the test fails at the
  // comparison with zero below.
  const [, price = '', end = ''] =
    /Price([\d,.]+)Price levelOwn side 5Follow the bookAs far as ([\d,.]+)Amount/.exec(sheet.textContent) ??
    [];
  const [first, farthest] = [price, end].map((text) => Number(text.replaceAll(',', '')));
  expect(first).toBeGreaterThan(0);
  // A new form follows the book as far as 1 percent: a first price of 60,000 would end at 60,600.
  // The last argument allows a difference of less than 0.05 for rounding.
  expect(farthest).toBeCloseTo((first ?? 0) * 1.01, 1);
  await user.click(yes);
  await screen.findByText('Order placed');
  expect(await newOrders()).toMatchObject([
    {
      tag: 'bbo_chase_order_book_with_level',
      bbo_param: '5',
      bbo_same_side: true,
      up_price: String(farthest),
    },
  ]);
});

test.each([
  ['market', 1.05],
  // The trigger below the price lies above it now.
  ['trigger', 0.5],
] as const)('a price that jumps meanwhile stops a %s order', async (kind, factor) => {
  SetAppPreferences('orderType', kind);
  const user = await openForm();
  if (kind === 'trigger') await typePrice(user, 'Trigger price', '50000');
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '400');
  await user.click(await readyButton());
  const { yes } = await confirm();
  // The factor multiplies the price: 1.05 raises it by 5 percent, 0.5 halves it.
  await turn('price', { coin: 'BTC', factor });
  await turn('clock', { shift: 2000 });
  await user.click(yes);
  await screen.findByText(changed);
  expect(await newOrders()).toEqual([]);
  // Waiting triggers have a list of their own that newOrders doesn't read, so both must be empty.
  expect(await firstValueFrom(waitingTriggers())).toEqual([]);
});

test.each([
  // The sale at 80,000 fills first, and would close there at once.
  ['a take-profit within the range of a split sale', 'grid', /^At most 79,?999\.99 USDT$/],
  // It could only fail once its price is there.
  ['a trigger order that nobody could pay', 'trigger', /^(Your balance|The value can't)/],
] as const)('%s is refused before anything is sent', async (_, kind, words) => {
  SetAppPreferences('orderType', kind);
  const user = await openForm();
  if (kind === 'grid') {
    // The side comes first, because changing it empties the amount and all prices.
    await user.click(await screen.findByText('Sell / short'));
    for (const [name, text] of [
      ['Lowest price', '80000'],
      ['Highest price', '90000'],
      ['Number of orders', '2'],
      // Far more than earlier orders have bought.
      ['Amount of each (USDT)', '2000'],
    ] as const)
      await user.type(screen.getByRole('textbox', { name }), text);
    await user.click(screen.getByRole('checkbox', { name: 'Take-profit / stop-loss' }));
    // A sale reaches its lowest price first, so the take-profit must lie below 80,000; one step of
    // 0.01 less gives the 79,999.99 of the message. 85,000 is refused although it lies below the
    // highest price.
    await user.type(await screen.findByRole('textbox', { name: 'Take-profit' }), '85000');
  } else {
    await typePrice(user, 'Trigger price', '50000');
    await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '90000');
  }
  const button = await screen.findByRole('button', { name: kind === 'grid' ? 'Sell / short' : 'Buy / long' });
  // The button is enabled in spite of the mistake: the refusal comes with the press.
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await user.click(button);
  // The message is expected in at least two places, where findByText would fail for finding more
  // than one.
  expect((await screen.findAllByText(words)).length).toBeGreaterThan(1);
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('no exit can be typed before the leverage is known: its return would be another one', async () => {
  // Keeps back the answer with the pair's settings until `letGo` is called.
  const letGo = holdResponse('/symbol_config');
  // No other test here opens this pair, so none of them has asked for its settings before.
  const user = await openForm(pairForTests('ETH.PERP/USDT', { amount: 4, precision: 2, precisionCost: 2 }));
  await user.click(await screen.findByRole('checkbox', { name: 'Take-profit / stop-loss' }));
  expect(screen.queryByRole('textbox', { name: 'Take-profit' })).toBeNull();
  letGo();
  await screen.findByRole('textbox', { name: 'Take-profit' });
});

test('an order that buys back a part of a short position sets no stop-loss for a long one, and says so', async () => {
  const sale = { symbol: symbol.symbol, side: 'SELL', position_side: 'BOTH', type: 'MARKET_QTY' };
  // Sells 0.05 BTC for a short position. The 400 USDT typed below buy back only a part of that at
  // any price above 8,000.
  await firstValueFrom(postCustomOrder({ ...sale, amount: '0.05' }));
  SetAppPreferences('orderType', 'market');
  const user = await openForm();
  await user.click(await screen.findByRole('checkbox', { name: 'Take-profit / stop-loss' }));
  await user.type(await screen.findByRole('textbox', { name: 'Stop-loss' }), '30000');
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '400');
  await screen.findByText(/It sets no take-profit and no stop-loss/);
  // The field was there and filled a moment ago; the amount is what turned the order into one that
  // only reduces.
  expect(screen.queryByRole('textbox', { name: 'Stop-loss' })).toBeNull();
  await user.click(await readyButton());
  const { sheet, yes } = await confirm();
  expect(sheet.textContent).not.toContain('Stop-loss');
  await user.click(yes);
  // The sale above went out after the older ids were noted, so it counts as new beside the form's
  // order.
  await waitFor(async () => expect(await newOrders()).toHaveLength(2));
  expect(await firstValueFrom(waitingTriggers())).toEqual([]);
});

test('an order with a stop-loss is not sent while nobody knows how much of it closes a short position', async () => {
  const sale = { symbol: symbol.symbol, side: 'SELL', position_side: 'BOTH', type: 'MARKET_QTY' };
  await firstValueFrom(postCustomOrder({ ...sale, amount: '0.05' }));
  // Notes the ids again after the sale, so that any new order could only come from the form.
  older = (await allOrders()).map(({ id }) => id);
  // Kept before the spy is set: calling requests.askFutures inside the mock would call the mock
  // again without end.
  const ask = requests.askFutures;
  vi.spyOn(requests, 'askFutures').mockImplementation((path, ...query) => {
    if (path.startsWith('/positions/')) return throwError(() => new Error('Not told'));
    const reply$ = ask(path, ...query);
    if (path !== '/account') return reply$;
    // The positions stay in the list but lose their size. Leaving them out or giving 0 would say
    // that nothing is held, which is another case than not knowing.
    const withoutSize = (reply: unknown) =>
      recordsOf(dataOf(reply).positions).map((position) => ({ ...position, qty: null }));
    return reply$.pipe(map((reply) => ({ ...dataOf(reply), positions: withoutSize(reply) })));
  });
  SetAppPreferences('orderType', 'market');
  const user = await openForm();
  await user.click(await screen.findByRole('checkbox', { name: 'Take-profit / stop-loss' }));
  await user.type(await screen.findByRole('textbox', { name: 'Stop-loss' }), '30000');
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '400');
  await user.click(await readyButton());
  await screen.findByText("How much you hold isn't known yet.");
  expect(await newOrders()).toEqual([]);
  vi.restoreAllMocks();
});
