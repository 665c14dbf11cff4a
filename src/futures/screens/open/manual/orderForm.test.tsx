import { screen, waitFor, within } from '@testing-library/react';
import { filter, firstValueFrom } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import * as livePrices from '@/change/requireLivePrice';
import { discardSheets } from '@/component/sheet/appSheet';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { getHistoryOrders } from '@/futures/orders/customOrders';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { requestOrderBook } from '@/market/depth/requestOrderBook';
import { holdResponse } from '@/network/request/holdResponseForTests';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { OrderForm } from './OrderForm';

const symbol = pairForTests('BTC.PERP/USDT', {
  amount: 6,
  precision: 2,
  precisionCost: 2,
  limit: { spending: { min: '5', max: '100000' }, amount: { min: '0.0001', max: '10' } },
});

// The user has a futures account. All tests share it, so positions of earlier tests are still open.
const { movePrice, simulate } = shareExchangeForTests({ isEnableManualAccount: true });
/** Orders of earlier tests. */
let earlierIds: readonly unknown[] = [];
/** Open orders and those that have already filled. */
const allOrders = async () => {
  const orders = await fetchFuturesListForTests('/orders/active', 'orders');
  const { rows } = await firstValueFrom(getHistoryOrders());
  return [...orders, ...rows.map(({ origin }) => origin)];
};
beforeEach(async () => {
  SetAppPreferences('orderType', 'limit');
  earlierIds = (await allOrders()).map(({ id }) => id);
  // Opens the connection first, as the form doesn't wait long for the order book.
  await firstValueFrom(requestOrderBook({ ...symbol, limit: 10 }));
});
afterEach(() => {
  SetAppPreferences('shareParamsFollowOrder', false);
  SetAppPreferences('tpslSwitch', false);
  SetAppPreferences('futuresPercentageRateSetting', 'slider');
  discardSheets();
});

const newOrders = async () => (await allOrders()).filter(({ id }) => !earlierIds.includes(id));

const openForm = (pair = symbol) =>
  openPageForTests({ Home: () => 'Home', Form: () => <OrderForm symbol={pair} /> }, 'Form');
type User = Awaited<ReturnType<typeof openForm>>;
/** Returns the submit button once it is enabled. */
const readyButton = async (name = 'Buy / long') => {
  const button = await screen.findByRole('button', { name });
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  return button;
};
const findConfirmation = async () => {
  const sheet = await screen.findByRole('dialog', { name: 'Buy / long' });
  return { sheet, yes: within(sheet).getByRole('button', { name: /^Buy .*\d (USDT|BTC)$/ }) };
};
/** Start of the message about a price or setting that has changed since the user saw it. */
const changed = /^Something changed while you were looking/;

/** Replaces the price that the order book has suggested. */
const typePrice = async (user: User, name: string, price: string) => {
  const field = await screen.findByRole('textbox', { name });
  await waitFor(() => expect(field).toHaveProperty('value', expect.stringMatching(/\d/)));
  await user.clear(field);
  await user.type(field, price);
};

/** Fills the form with a buy order far below the market. */
const fillForm = async () => {
  const user = await openForm();
  await typePrice(user, 'Price', '40000');
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '400');
  return { user, button: await readyButton() };
};

test('two quick taps place one order, as shown in the confirmation', async () => {
  const { user, button } = await fillForm();
  await user.dblClick(button);
  const { sheet, yes } = await findConfirmation();
  expect(sheet.textContent).toContain('40,000');
  expect(sheet.textContent).toContain('0.01 BTC');
  await user.dblClick(yes);
  await screen.findByText('Order placed');
  expect(await newOrders()).toMatchObject([{ side: 'BUY', price: '40000', qty: '0.01' }]);
});

test('a limit order without a price is not shared, as others would copy a market order', async () => {
  SetAppPreferences('shareParamsFollowOrder', true);
  const user = await openForm();
  // Closing by quantity works without a price.
  await user.click(await screen.findByText('Reduce only'));
  await user.click(screen.getByRole('button', { name: /^Unit of the amount/ }));
  await user.click(await screen.findByRole('radio', { name: 'BTC' }));
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '0.01');
  await typePrice(user, 'Price', '40000');
  const share = screen.getByRole('button', { name: 'Share' });
  await waitFor(() => expect(share).toHaveProperty('disabled', false));
  await user.clear(screen.getByRole('textbox', { name: 'Price' }));
  expect(share).toHaveProperty('disabled', true);
});

test('keeps the amount when changing from a limit to a market order', async () => {
  const { user } = await fillForm();
  await user.click(screen.getByRole('button', { name: /^Order type/ }));
  await user.click(await screen.findByText('Market'));
  await user.click(await readyButton());
  const { sheet } = await findConfirmation();
  expect(sheet.textContent).toContain('Order typeMarketValue400 USDT');
});

test('a split order names the maximum of each part, and its confirmation the cost of all', async () => {
  const { user } = await fillForm();
  await user.click(screen.getByRole('button', { name: /^Order type/ }));
  await user.click(await screen.findByText('Split order'));
  await user.type(await screen.findByRole('textbox', { name: 'Lowest price' }), '40000');
  await user.type(screen.getByRole('textbox', { name: 'Highest price' }), '41000');
  await user.type(screen.getByRole('textbox', { name: 'Number of orders' }), '2');
  const amount = screen.getByRole('textbox', { name: /^Amount of each/ });
  await user.clear(amount);
  await user.type(amount, '9000000');
  await screen.findByText(/^Your balance is enough for 2 × /);
  await user.clear(amount);
  await user.type(amount, '400');
  await user.click(await readyButton());
  const { sheet } = await findConfirmation();
  // Two parts of 400 USDT with a leverage of 10.
  expect(sheet.textContent).toContain('Cost80 USDT');
});

test('the maximum amount of a split order is kept while the lowest price is retyped', async () => {
  // `grid` is the split order.
  SetAppPreferences('orderType', 'grid');
  // Shows buttons instead of a slider.
  SetAppPreferences('futuresPercentageRateSetting', 'tradeButton');
  const user = await openForm();
  const lowest = screen.getByRole('textbox', { name: 'Lowest price' });
  await user.type(lowest, '40000');
  await user.type(screen.getByRole('textbox', { name: 'Highest price' }), '41000');
  await user.type(screen.getByRole('textbox', { name: 'Number of orders' }), '2');
  // Without the lowest price, the form can only estimate the maximum from the highest one. In BTC, this estimate is lower.
  await user.click(screen.getByRole('button', { name: /^Unit of the amount/ }));
  await user.click(await screen.findByRole('radio', { name: 'BTC' }));
  await readyButton();
  await user.click(await screen.findByRole('radio', { name: '100%' }));
  const amount = screen.getByRole('textbox', { name: /^Amount of each/ });
  const { value } = amount as HTMLInputElement;
  expect(Number(value)).toBeGreaterThan(0);
  await user.clear(lowest);
  expect(amount).toHaveProperty('value', value);
});

test('rejects the order if the leverage was changed on another device meanwhile', async () => {
  const { user, button } = await fillForm();
  await user.click(button);
  const { yes } = await findConfirmation();
  await simulate('futures/leverage', { symbol: symbol.symbol, leverage: 20 });
  await user.click(yes);
  await screen.findByText(changed);
  expect(await newOrders()).toEqual([]);
});

test('an order that follows the book is sent with the level and limit of its confirmation', async () => {
  // Waits for the order book without a timeout, which a busy machine can exceed.
  vi.spyOn(livePrices, 'requireLivePrice').mockImplementation((price$) =>
    price$.pipe(filter((price) => price !== undefined)),
  );
  const { user } = await fillForm();
  await user.click(await screen.findByRole('button', { name: 'Price from the order book' }));
  await user.click(await screen.findByRole('button', { name: 'Price level: Other side 1' }));
  await user.click(await screen.findByRole('radio', { name: 'Own side 5' }));
  await user.click(await screen.findByRole('checkbox', { name: 'Follow the book' }));
  await user.click(await readyButton());
  const { sheet, yes } = await findConfirmation();
  const [, price = '', end = ''] =
    /Price([\d,.]+)Price levelOwn side 5Follow the bookAs far as ([\d,.]+)Amount/.exec(sheet.textContent) ??
    [];
  const [first, farthest] = [price, end].map((text) => Number(text.replaceAll(',', '')));
  expect(first).toBeGreaterThan(0);
  // By default, an order follows the book by up to 1 %.
  expect(farthest).toBeCloseTo((first ?? 0) * 1.01, 1);
  await user.click(yes);
  // Without the message, which names the bought coins if the order fills at once.
  await waitFor(async () =>
    expect(await newOrders()).toMatchObject([
      {
        tag: 'bbo_chase_order_book_with_level',
        bbo_param: '5',
        bbo_same_side: true,
        up_price: String(farthest),
      },
    ]),
  );
});

test.each([
  ['market', 1.05],
  // The trigger price is below the market at first, and above it after the jump.
  ['trigger', 0.5],
] as const)('a price jump during the confirmation stops a %s order', async (kind, factor) => {
  SetAppPreferences('orderType', kind);
  const user = await openForm();
  if (kind === 'trigger') await typePrice(user, 'Trigger price', '50000');
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '400');
  await user.click(await readyButton());
  const { yes } = await findConfirmation();
  await movePrice('BTC', factor);
  await user.click(yes);
  await screen.findByText(changed);
  expect(await newOrders()).toEqual([]);
  expect(await firstValueFrom(queryPendingTriggers())).toEqual([]);
});

test('rejects a take-profit within the range of a split sale before sending anything', async () => {
  SetAppPreferences('orderType', 'grid');
  const user = await openForm();
  await user.click(await screen.findByText('Sell / short'));
  await user.type(screen.getByRole('textbox', { name: 'Lowest price' }), '80000');
  await user.type(screen.getByRole('textbox', { name: 'Highest price' }), '90000');
  await user.type(screen.getByRole('textbox', { name: 'Number of orders' }), '2');
  // Enough to close the long position of earlier tests and to open a short one, which the take-profit closes.
  await user.type(screen.getByRole('textbox', { name: 'Amount of each (USDT)' }), '2000');
  await user.click(screen.getByRole('checkbox', { name: 'Take-profit / stop-loss' }));
  await user.type(await screen.findByRole('textbox', { name: 'Take-profit' }), '85000');
  // The part at 80,000 fills first, and its take-profit would fire at once.
  await user.click(await readyButton('Sell / short'));
  // Displayed in the form, and again in a message after the tap.
  expect((await screen.findAllByText(/^At most 79,?999\.99 USDT$/)).length).toBeGreaterThan(1);
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('rejects a trigger order above the balance before sending anything', async () => {
  SetAppPreferences('orderType', 'trigger');
  const user = await openForm();
  await typePrice(user, 'Trigger price', '50000');
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '90000');
  // Without this check, the order would only fail when the trigger price is reached.
  await user.click(await readyButton());
  // Displayed in the form, and again in a message after the tap.
  expect((await screen.findAllByText(/^(Your balance|The amount can't)/)).length).toBeGreaterThan(1);
  expect(screen.queryByRole('dialog')).toBeNull();
});

test('exits can be typed only once the leverage is known, as returns depend on it', async () => {
  // Settings of a pair are cached, so this test needs one that no other test has opened.
  const releaseResponse = holdResponse('/symbol_config');
  const user = await openForm(pairForTests('ETH.PERP/USDT', { amount: 4, precision: 2, precisionCost: 2 }));
  await user.click(await screen.findByRole('checkbox', { name: 'Take-profit / stop-loss' }));
  expect(screen.queryByRole('textbox', { name: 'Take-profit' })).toBeNull();
  releaseResponse();
  await screen.findByRole('textbox', { name: 'Take-profit' });
});

test('an order that reduces a short position sets no stop-loss, and says so', async () => {
  // Closes the long position of earlier tests and opens a short one.
  const sale = { symbol: symbol.symbol, side: 'SELL', position_side: 'BOTH', type: 'MARKET_QTY' };
  await firstValueFrom(postCustomOrder({ ...sale, amount: '0.05' }));
  SetAppPreferences('orderType', 'market');
  const user = await openForm();
  await user.click(await screen.findByRole('checkbox', { name: 'Take-profit / stop-loss' }));
  await user.type(await screen.findByRole('textbox', { name: 'Stop-loss' }), '30000');
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '400');
  await screen.findByText(/This order sets no take-profit and no stop-loss/);
  expect(screen.queryByRole('textbox', { name: 'Stop-loss' })).toBeNull();
  await user.click(await readyButton());
  const { sheet, yes } = await findConfirmation();
  expect(sheet.textContent).not.toContain('Stop-loss');
  await user.click(yes);
  // The sale above and this order.
  await waitFor(async () => expect(await newOrders()).toHaveLength(2));
  expect(await firstValueFrom(queryPendingTriggers())).toEqual([]);
});
