/*
 * Checks how forms and position lists behave while the exchange omits numbers: what depends on a
 * number waits for it, and what can do without it stays possible. `simulate` switches the
 * responses of one exchange that all tests share. Positions outlive a test, so those that open one
 * also have to close it where a later test counts on an empty list. The usual order is to open the
 * position with normal responses, omit the numbers, and then open the screen.
 */
import { act, screen, waitFor, within } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { afterEach, expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { closeOneClick } from '@/futures/close/closeOneClick';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { refreshActiveOrders } from '@/futures/oneClick/orderLists';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { openOneClick } from '@/futures/open/oneClick/openOneClick';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { queries } from '@/network/query/queries';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { OneClickPositions } from './oneClick/position/OneClickPositions';
import { OrderForm } from './open/manual/OrderForm';
import { OneClickForm } from './open/oneClick/OneClickForm';
import { PositionList } from './positions/PositionList';

/** `precisionCost`: decimals of values in USDT. */
const symbol = pairForTests('BTC.PERP/USDT', { precisionCost: 2 });
const { simulate } = shareExchangeForTests({ isEnableManualAccount: true });
// Sheets are discarded inside `act` because React components are still mounted and react to it.
// The responses are reset even when a test fails, so that one failure doesn't cause others.
afterEach(async () => {
  act(discardSheets);
  // Restores normal responses.
  await simulate('responses', { kind: 'unchanged' });
});

/**
 * Wraps a component as a page of its own, so each test can show a form or a list without the
 * screens that normally lead to it.
 */
const open = (Form: () => React.ReactNode) => openPageForTests({ Home: () => 'Home', Form }, 'Form');

test.each([
  ['for manual positions', () => <OrderForm symbol={symbol} />, 'Buy / long'],
  ['for one-click positions', () => <OneClickForm symbol={symbol} />, 'Long'],
])(
  'an order form (%s) waits for a missing leverage, and continues once it is loaded',
  async (_, Form, name) => {
    // A market order takes no price from the user, so a missing price can't be the reason why the
    // button is disabled.
    SetAppPreferences('orderType', 'market');
    // From now on, responses omit numbers that aren't guaranteed, such as the leverage.
    await simulate('responses', { kind: 'missingNumbers' });
    const user = await open(Form);
    await screen.findByText(/isn't known yet/, {}, { timeout: 5000 });
    // The last one is the submit button.
    const button = screen.getAllByRole('button', { name }).at(-1);
    expect(button).toHaveProperty('disabled', true);
    await simulate('responses', { kind: 'unchanged' });
    await user.click(screen.getByText('Try again'));
    // Checks the element found before the retry, so the form has to recover in place. A form that
    // mounted anew would leave this one disabled and detached.
    await waitFor(() => expect(button).toHaveProperty('disabled', false));
    expect(screen.queryByText('Try again')).toBeNull();
  },
);

/**
 * Opens a one-click position without a form. Callers must run it while responses are normal,
 * before they omit any numbers. No screen is mounted yet to load the leverage tiers, so it fetches
 * them itself.
 */
const openPosition = async () => {
  await queries.fetch(leverageTiersOf(symbol.symbol));
  const newPosition = { symbol, side: 'BUY', leverage: 10, mode: 'Market' } as const;
  // The empty callback replaces the notice about the outcome.
  const outcome = await openOneClick(
    { ...newPosition, investInfo: { invest: '100' }, available: '1000' },
    () => {},
  );
  // Stops the test here if no position was opened, instead of letting it fail later on a button
  // that isn't there.
  expect(outcome.status).toBe('accepted');
};

// Guards the border to the next test: an unknown size normally allows closing the whole position.
// After the user has chosen 0.001 BTC, the same fallback would close more than they asked for, so
// the button must be disabled instead.
test('does not close the whole position if its size becomes unknown after choosing a part', async () => {
  await openPosition();
  const user = await open(() => <OneClickPositions isOneClick isActive />);
  // The comma in the pattern sets the position's own button apart from the buttons in the sheet,
  // which are named just 'Close'.
  await user.click(await screen.findByRole('button', { name: /^Close,/ }));
  const sheet = await screen.findByRole('dialog');
  const field = within(sheet).getByRole('textbox', { name: 'Amount to close' });
  // Typing adds to what a field contains, so it is emptied first to make the amount exactly 0.001.
  await user.clear(field);
  await user.type(field, '0.001');
  // The sheet is already open with a known size. Omitting the numbers and then refreshing the
  // orders makes the size disappear under it.
  await simulate('responses', { kind: 'missingNumbers' });
  act(refreshActiveOrders);
  await within(sheet).findByText(/isn't known yet/);
  // The last one closes the position, not the sheet.
  expect(within(sheet).getAllByRole('button', { name: 'Close' }).at(-1)).toHaveProperty('disabled', true);
  // Closes the position, as the next test opens its own.
  await simulate('responses', { kind: 'unchanged' });
  // Read after responses are back to normal, so that `closeOneClick` gets an order with its
  // numbers.
  const [order] = await firstValueFrom(OneClickAPI.getActiveOrders());
  if (order) await closeOneClick(order, () => {});
});

test('a position of unknown size can be closed as a whole', async () => {
  await openPosition();
  await simulate('responses', { kind: 'missingNumbers' });
  const user = await open(() => <OneClickPositions isOneClick isActive />);
  // Waits until the list shows the size as unknown, so the sheet is opened from that state.
  await screen.findByText('-- BTC');
  await user.click(await screen.findByRole('button', { name: /^Close,/ }));
  const sheet = await screen.findByRole('dialog');
  within(sheet).getByText(/The whole position will be closed/);
  await user.click(within(sheet).getAllByRole('button', { name: 'Close' }).at(-1) ?? sheet);
  // An empty list on the exchange proves that the whole position was closed, which a message on
  // the screen would not. It is asked repeatedly, as the request may still be running.
  await waitFor(async () => expect(await firstValueFrom(OneClickAPI.getActiveOrders())).toEqual([]));
});

test('a position of unknown size and leverage can get a stop-loss', async () => {
  const order = { symbol: symbol.symbol, side: 'BUY', position_side: 'BOTH' };
  // `firstValueFrom` subscribes to the request and waits for its response, so the position's order
  // has been answered before numbers are omitted.
  await firstValueFrom(postCustomOrder({ ...order, type: 'MARKET_QTY', amount: '0.03' }));
  await simulate('responses', { kind: 'missingNumbers' });
  const user = await open(() => <PositionList symbol={symbol.symbol} isActive />);
  await user.click(await screen.findByRole('button', { name: /^Profit \/ stop,/ }));
  // The first field is the take-profit.
  const [, stop] = await screen.findAllByRole('textbox', { name: 'Close at' });
  // Destructuring gives undefined if there are fewer than two fields. This names the cause and
  // narrows the type for the lines below.
  if (!stop) throw new Error('There is no stop-loss to set');
  await user.type(stop, '30000');
  await user.click(screen.getByRole('button', { name: 'Set' }));
  // The count in the button's name appears once the stop-loss is listed. Waiting for it keeps the
  // check below from running too early.
  await screen.findByRole('button', { name: /^Profit \/ stop \(1\),/ });
  await simulate('responses', { kind: 'unchanged' });
  // Arrays must match in length here, so this also proves that one trigger was created and no
  // take-profit beside it. Normal responses were restored first, so that the trigger's price isn't
  // left out of the answer.
  expect(await firstValueFrom(queryPendingTriggers())).toMatchObject([
    { type: 'CLOSE', trigger_price: '30000' },
  ]);
});
