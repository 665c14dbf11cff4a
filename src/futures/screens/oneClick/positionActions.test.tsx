import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom, of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import { type FollowUpHandlers, trackRequests } from '@/change/recovery/trackRequests';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { PhoneForTests } from '@/component/page/PhoneForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { useToasts } from '@/component/toast/toasts';
import { closeOneClick, closeOneClickPart } from '@/futures/close/closeOneClick';
import { partExitsFollowUp } from '@/futures/exits/partExitsFollowUp';
import { setPartExit } from '@/futures/exits/setOneClickExits';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import * as requests from '@/futures/oneClick/OneClickAPI';
import { oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickOrder';
import * as money from '@/futures/oneClick/useOneClickBalance';
import { addToOneClickPosition } from '@/futures/open/oneClick/addToOneClickPosition';
import { type NewPosition, openOneClick } from '@/futures/open/oneClick/openOneClick';
import { positionLimit } from '@/futures/open/oneClick/usePositionLimit';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { reverseOneClick } from '@/futures/reverse/reverseOneClick';
import { closeAllOneClick } from '@/futures/screens/close/closeAllOneClick';
import { openOneClickClose } from '@/futures/screens/close/openOneClickClose';
import { liquidationAfterAdding } from '@/futures/screens/open/oneClick/liquidationAfterAdding';
import { openAddSheet } from '@/futures/screens/open/oneClick/openAddSheet';
import { openReverseSheet } from '@/futures/screens/reverse/openReverseSheet';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { notifyUserChange } from '@/network/user/userChange';
import * as slippage from '@/order/submit/checkSlippage';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { StepRecords } from './detail/recordTabs';
import { OneClickPositions } from './position/OneClickPositions';
import { openPositionMenu } from './position/openPositionMenu';
import { PositionCard } from './position/PositionCard';
import { sizesOf } from './sizes';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
});
afterEach(() => {
  act(discardSheets);
  vi.restoreAllMocks();
  return sandbox.close();
});

/** Ignores the outcome of a change, which would be shown to the user by default. */
const noop = () => {};
const press = async (name: string | RegExp) => userEvent.click(await screen.findByRole('button', { name }));
const open = async (pair: string, more: Partial<NewPosition> = {}) => {
  // `openOneClick` only reads loaded tiers.
  await queries.fetch(leverageTiersOf(pair));
  const outcome = await openOneClick(
    {
      symbol: pairForTests(pair),
      side: 'BUY',
      leverage: 10,
      investInfo: { invest: '100' },
      available: '1000',
      mode: 'Market',
      ...more,
    },
    noop,
  );
  if (outcome.status !== 'accepted') throw new Error(JSON.stringify(outcome));
  return firstValueFrom(OneClickAPI.getOrder(outcome.reply));
};

test('does not report a position as open if a stop-loss has closed it during the confirmation', async () => {
  const shown = [await open('BTC.PERP/USDT'), await open('ETH.PERP/USDT')] as const;
  const toasts = renderHook(useToasts);
  render(<OverlayHost />);
  act(() => void closeAllOneClick(shown));
  // As if a stop-loss had closed the first position.
  await closeOneClick(shown[0], noop);
  await press('Close all');
  await waitFor(() => expect(toasts.result.current).toMatchObject([{ text: 'Closing 1 position' }]));
});

test('closes all positions of one direction, also one that is still being filled', async () => {
  const market = Number((await open('BTC.PERP/USDT')).active_position_avg_price);
  // A limit order this large is filled in two parts. The clock stops until the user confirms.
  sandbox.clock.set(sandbox.clock.now(), true);
  const large = { investInfo: { invest: '3000' }, available: '5000' };
  const { hm_order_id } = await open('BTC.PERP/USDT', {
    ...large,
    mode: 'Limit',
    price: (market * 0.98).toFixed(1),
  });
  await sandbox.movePrice('BTC', 0.97);
  const displayed = await firstValueFrom(OneClickAPI.getActiveOrders());
  expect(displayed.find((order) => order.hm_order_id === hm_order_id)?.limit_order_status).toBe(
    'PartialFilled',
  );
  render(<OverlayHost />);
  act(() => void closeAllOneClick(displayed));
  const confirmButton = await screen.findByRole('button', { name: 'Close all' });
  expect(screen.getByRole('dialog').textContent).toContain('DirectionLong');
  sandbox.clock.set(sandbox.clock.now() + 60_000, false);
  await userEvent.click(confirmButton);
  await waitFor(async () => expect(await firstValueFrom(OneClickAPI.getActiveOrders())).toEqual([]));
});

test('warns that a reversal ignores the slippage limit of the position', async () => {
  const order = await open('BTC.PERP/USDT', { mode: 'OneClick', slippage: '0.005' });
  render(<SheetsForTests />);
  act(() => openReverseSheet(order));
  expect(await screen.findByText('Slippage limit')).toBeTruthy();
  expect(screen.getByText('None')).toBeTruthy();
});

test('records of a coin-margined position and its reversal show the part that the user has closed', async () => {
  // Fee rates are only loaded for signed-in users.
  signInForTests(sandbox.origin, signedIn, { isEnableManualAccount: true });
  const opened = await open('USDT.PERP/BTC', { investInfo: { invest: '0.01' }, available: '1' });
  await sandbox.movePrice('BTC', 0.9);
  const { toTraded } = sizesOf(opened, pairForTests('USDT.PERP/BTC'));
  await closeOneClickPart(opened, toTraded('0.05'), noop);
  const order = await firstValueFrom(OneClickAPI.getOrder(opened));
  const { container } = render(
    <PhoneForTests>
      <StepRecords order={order} />
    </PhoneForTests>,
  );
  // The price has changed since the opening, but not the closed amount.
  await waitFor(() => expect(container.textContent).toMatch(/Reduced.*Amount0\.0(49|50)\d* BTC.*Opened/));
  render(<SheetsForTests />);
  act(() => openReverseSheet(order));
  expect(await screen.findByText(/^Booked earlier: \+0\.00/)).toBeTruthy();
});

test('the history stays visible after the user has closed the last position', async () => {
  signInForTests(sandbox.origin, signedIn, { isEnableManualAccount: true });
  const order = await open('BTC.PERP/USDT');
  render(<OneClickPositions isOneClick={false} isActive />);
  await screen.findByRole('button', { name: /^Close, / });
  await act(() => closeOneClick(order, noop));
  await waitFor(() => expect(screen.queryByRole('button', { name: /^Close, / })).toBeNull());
  expect(screen.getByRole('tab', { name: 'History' })).toBeTruthy();
});

test('adds, reverses and closes nothing if the user rejects the price impact', async () => {
  const order = await open('BTC.PERP/USDT');
  // Each check returns a warning, which the user doesn't accept.
  const checkSpy = vi
    .spyOn(slippage, 'checkSlippageWithWarning')
    .mockReturnValue(of({ about: 'slippage', ask: () => of(false) }));
  const latestPrice = order.active_position_avg_price ?? '0';
  // No request was sent.
  const stopped = { status: 'stopped', done: 0 };
  expect(await addToOneClickPosition(order, '10', noop)).toEqual(stopped);
  expect(await reverseOneClick({ order, latestPrice }, noop)).toEqual(stopped);
  render(<OverlayHost />);
  const closing = closeAllOneClick([order]);
  await press('Close all');
  expect(await closing).toEqual(stopped);
  // Adding, the closing order of the reversal, and closing.
  expect(checkSpy.mock.calls.map(([{ side, quantityType }]) => [side, quantityType])).toEqual([
    ['BUY', 'quote'],
    ['SELL', 'base'],
    ['SELL', 'base'],
  ]);
  checkSpy.mockRestore();
  // With a slippage limit, no confirmation is needed.
  expect(await addToOneClickPosition(order, '10', noop, { slippage: '0.01' })).toMatchObject({
    status: 'accepted',
  });
});

test('does not close a position for a reversal if the pair does not allow its new size', async () => {
  const order = await open('BTC.PERP/USDT');
  const limit = { min_invest: '1', max_invest: '90' };
  vi.spyOn(OneClickAPI, 'getPositionLimit').mockReturnValue(of(limit));
  const { base, quote, leverage = '1' } = order;
  // `open` has cached the real limit.
  queries.drop(positionLimit({ base, quote, leverage }).key);
  const latestPrice = order.active_position_avg_price ?? '0';
  const outcome = await reverseOneClick({ order, latestPrice }, noop);
  // The payout of about 100 would exceed the maximum of 90.
  expect(outcome).toMatchObject({
    status: 'rejected',
    done: 0,
    error: { code: 'TRADE_NOTIONAL_EXCEED_COST' },
  });
});

test.each([
  ['cancels them if selected', 0],
  ['offers to cancel them if the response is lost', 1],
])('a partial close lists exits that could close too much of the rest, and %s', async (_, lostResponses) => {
  const order = await open('BTC.PERP/USDT');
  // The position has about 0.0145 BTC. After a close of 0.01, this exit could close all of the rest.
  await setPartExit(order, { mode: 'tp', by: 'percent', value: '50', quantity: '0.005' }, noop);
  const read = () => firstValueFrom(OneClickAPI.getOrder(order));
  const reduce = vi.spyOn(OneClickAPI, 'reduce');
  const position = await read();
  render(<OverlayHost />);
  render(<SheetsForTests />);
  act(() => openOneClickClose(position));
  const quantity = await screen.findByRole('textbox', { name: 'Amount to close' });
  // At first, the whole position is selected, with which all exits end.
  expect(screen.getByText('Ends with the position')).toBeTruthy();
  expect(screen.queryByText('The money stays in the position.')).toBeNull();
  await userEvent.clear(quantity);
  await userEvent.type(quantity, '0.01');
  expect(screen.getByText('The money stays in the position.')).toBeTruthy();
  await userEvent.click(
    screen.getByRole('checkbox', { name: 'Also cancel the take-profit / stop-loss of parts' }),
  );
  const path = `/tradingBotApiHost/futures_lite/${order.hm_order_id}/liquidate`;
  if (lostResponses) await sandbox.simulate('faults', { path, kind: 'lostResponse', times: lostResponses });
  await press('Close 0.01 BTC at market');
  if (lostResponses) {
    const handlers = { 'futures.partExits': async () => partExitsFollowUp };
    const following = trackRequests(handlers as unknown as FollowUpHandlers).subscribe();
    onTestFinished(() => following.unsubscribe());
    await screen.findByText(/of parts are still set/);
    await press('Cancel them');
  }
  await waitFor(async () => expect((await read()).partExits).toEqual([]));
  // The default slippage limit.
  expect(reduce.mock.calls[0]?.[1]).toEqual({ quantity: '0.01', slippage: '0.005' });
});

test('the share of the balance follows the typed amount', async () => {
  vi.spyOn(money, 'useOneClickBalance').mockReturnValue('1500');
  const order = await open('BTC.PERP/USDT');
  render(<SheetsForTests />);
  act(() => openAddSheet(order));
  await userEvent.type(await screen.findByRole('textbox', { name: 'Investment' }), '750');
  expect(screen.getByRole('slider').getAttribute('aria-valuetext')).toBe('50%');
});

test.each([
  ['the recommended or the usual slippage limit', undefined, (sent: unknown) => Number(sent) > 0],
  ['no slippage limit if the user turns it off', /^Slippage/, (sent: unknown) => sent === undefined],
])('adds to a position with %s', async (_, slippageRow, isExpected) => {
  vi.spyOn(money, 'useOneClickBalance').mockReturnValue('1500');
  vi.spyOn(slippage, 'checkSlippageWithWarning').mockReturnValue(of(true));
  const add = vi.spyOn(requests, 'addPosition');
  const order = await open('BTC.PERP/USDT');
  render(<SheetsForTests />);
  act(() => openAddSheet(order));
  await userEvent.type(await screen.findByRole('textbox', { name: 'Investment' }), '50');
  if (slippageRow) {
    await press(slippageRow);
    await userEvent.click(await screen.findByRole('switch'));
    await press('Save');
  }
  const button = await screen.findByRole('button', { name: /^Add 50/ });
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await userEvent.click(button);
  await waitFor(() => expect(add).toHaveBeenCalled());
  expect(add.mock.calls[0]?.[0].slippage).toSatisfy(isExpected);
});

test('allows a retry if an earlier attempt may have used the balance', async () => {
  vi.spyOn(money, 'useOneClickBalance').mockReturnValue('0');
  const order = await open('BTC.PERP/USDT');
  render(<SheetsForTests />);
  act(() => openAddSheet(order));
  await userEvent.type(await screen.findByRole('textbox', { name: 'Investment' }), '70');
  const button = await screen.findByRole('button', { name: /^Add 70/ });
  expect(button).toHaveProperty('disabled', true);
  // An earlier attempt to add the same amount, whose response was lost.
  const resolveRequest = await simulateLostResponse(oneClickLockKey(order.hm_order_id), '70');
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await resolveRequest();
});

test('does not call a position safe if the server omits its liquidation price', async () => {
  vi.spyOn(money, 'useOneClickBalance').mockReturnValue('1500');
  // The server sends 0 if it hasn't calculated the price.
  const checkSpy = vi
    .spyOn(requests, 'precheckAddPosition')
    .mockReturnValue(of({ liquidate_price: '0.00000000' }));
  const order = await open('BTC.PERP/USDT');
  render(<SheetsForTests />);
  act(() => openAddSheet(order));
  await userEvent.type(await screen.findByRole('textbox', { name: 'Investment' }), '50');
  await waitFor(() => expect(checkSpy).toHaveBeenCalled());
  const title = await screen.findByText('Liquidation price after it');
  // The app calculates the price itself instead.
  await waitFor(() =>
    expect(title.parentElement?.parentElement?.textContent).toMatch(/after it\D*\d\d,\d{3}/),
  );
});

test.each(['active_position_avg_price', 'quote_amount'] as const)(
  'the liquidation price after an addition is unknown without %s',
  async (name) => {
    const order = await open('BTC.PERP/USDT');
    const tiers = (await queries.fetch(leverageTiersOf('BTC.PERP/USDT'))).rows;
    const market = { added: '50', latest: order.active_position_avg_price, tiers, fee: '0.0005' };
    expect(Number(liquidationAfterAdding(order, market))).toBeGreaterThan(0);
    expect(liquidationAfterAdding({ ...order, [name]: undefined }, market)).toBe('NaN');
  },
);

test('offers no margin changes for positions with prop trading funds', async () => {
  await sandbox.simulate('futures/stage', { funds: '1000' });
  const ownPosition = await open('ETH.PERP/USDT');
  const fundedPosition = await open('BTC.PERP/USDT', { investment_from: 'FUTURES_LITE_PROP_TRADING_REAL' });
  render(<SheetsForTests />);
  const itemsOf = async (order: typeof ownPosition) => {
    act(() => openPositionMenu(order));
    await screen.findByRole('button', { name: 'Details' });
    const items = screen.getAllByRole('button').map(({ textContent }) => textContent);
    act(discardSheets);
    return items;
  };
  expect(await itemsOf(ownPosition)).toContain('Margin');
  expect(await itemsOf(fundedPosition)).not.toContain('Margin');

  // A stop-loss of a part doesn't protect the whole position.
  await act(() => setPartExit(ownPosition, { mode: 'sl', by: 'percent', value: '20' }, noop));
  act(() => openPositionMenu(ownPosition));
  await screen.findByRole('button', { name: /of parts/ });
  expect(screen.getByRole('button', { name: /^Stop-loss/ }).textContent).toBe('Stop-loss');
});

test('asks before cancelling the rest of an opening, and marks a stop-loss beyond the liquidation price', async () => {
  const cancel = vi.spyOn(OneClickAPI, 'close');
  const order = transferOrderAPIToUI({
    hm_order_id: '1',
    status: 'open',
    base: 'BTC.PERP',
    quote: 'USDT',
    side: 'BUY',
    mode: 'Limit',
    leverage: '10',
    quote_invest: '100',
    price: '50000',
    qty_long: '0.005',
    limit_order_status: 'PartialFilled',
    maint_price: '45000',
    active_position_avg_price: '50000',
    tp_sl_params: { loss: { mode: 'simple_price', details: [{ value: '44000' }] } },
  });
  render(
    <>
      <PositionCard order={order} isActive={false} />
      <SheetsForTests />
      <OverlayHost />
    </>,
  );
  // 0.005 coins at 50,000 are a quarter of 100 with a leverage of 10.
  expect(screen.getByText('25%')).toBeTruthy();
  await press(/^Cancel the rest,/);
  await press('Keep it');
  expect(cancel).not.toHaveBeenCalled();

  // The stop-loss of 44,000 is beyond the liquidation price of 45,000.
  await userEvent.click(screen.getByText('After liquidation'));
  expect(await screen.findByText('44,000')).toBeTruthy();
  expect(screen.getAllByText('45,000.00').length).toBeGreaterThan(0);
});

test.each([
  ['rejected', { code: 1, message: 'No money' }, 'Your position was not reversed'],
  ['unanswered', { code: -1, isUnknown: true }, 'No answer arrived yet'],
])('reports at once if the order for the reversed position was %s', async (_, error, text) => {
  const order = await open('BTC.PERP/USDT');
  render(
    <>
      <SheetsForTests />
      <OverlayHost />
    </>,
  );
  act(() => openReverseSheet(order));
  vi.spyOn(OneClickAPI, 'createOrder').mockReturnValue(throwError(() => error));
  // The button needs the price.
  await screen.findByText(/≈/);
  await press('Reverse');
  expect((await screen.findByRole('dialog')).textContent).toContain(text);
  // Closes the dialog.
  act(notifyUserChange);
});
