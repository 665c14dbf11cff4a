/*
 * Tests exits that close a part of a one-click position: setting, changing and removing them, also
 * when requests get lost or the position changes meanwhile. openLong opens the position and
 * returns `order`, its state at the opening, and `read`, which fetches the current one; what is
 * set later is checked through `read`. Most tests work on the sheet of openPartExits, while some
 * call the setting functions directly to control when a request fails. The last one renders
 * ExitForm alone, with fixed numbers.
 */
import { act, render, screen, waitFor, within } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { afterEach, expect, test, vi } from 'vitest';
import { setBusy } from '@/change/busy';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { closeOneClickPart } from '@/futures/close/closeOneClick';
import { partExitsOf } from '@/futures/exits/displayedExits';
import { priceAtReturn, returnAtPrice } from '@/futures/exits/returnAtPrice';
import { setOneClickExits } from '@/futures/exits/setOneClickExits';
import { removePartExit, setPartExit } from '@/futures/exits/setPartExit';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { syncServerTime } from '@/network/clock/now';
import { notifyUserChange } from '@/network/user/userChange';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { ExitForm } from './ExitForm';
import { ManualExitOptions } from './ManualExitOptions';
import { noop, openLong, pressSet } from './oneClickExitsForTests';
import { openPartExits } from './openOneClickExits';

// A one-click position has one take-profit and one stop-loss for the whole position (`exits`), and any number of further ones that
// each close a part of it (`partExits`).

afterEach(() => act(discardSheets));

test('part of a coin-margined position is typed in coins and closed in dollars', async () => {
  const { order, read } = await openLong('USDT.PERP/BTC', '0.0003');
  const part = { mode: 'sl', by: 'price', value: '50000', quantity: '0.002' } as const;
  await setPartExit(order, part, noop);
  const changedOrder = await read();
  // This is the exit as the service holds it, with its quantity in dollars. Multiplied by the
  // price in BTC per dollar, it gives coins again: at 0.00002 BTC per dollar, 100 dollars are
  // 0.002 BTC.
  const [sent] = changedOrder.partExits ?? [];
  // The traded pair's price is in BTC per dollar.
  expect(Number(sent?.quantity) * Number(order.active_position_avg_price)).toBeCloseTo(0.002, 4);
  // Reading converts the exit back, so the user sees the same coins and the same dollar price as
  // typed.
  expect(partExitsOf(changedOrder)).toMatchObject([part]);

  // Shares of the position are chosen by buttons instead of a slider.
  SetAppPreferences('futuresPercentageRateSetting', 'tradeButton');
  render(<SheetsForTests />);
  act(() => openPartExits(changedOrder));
  const shares = await screen.findAllByRole('radiogroup', { name: 'Share of the position' });
  // The first group belongs to the take-profit. The fallback only satisfies the type, as
  // findAllByRole fails if there is no group.
  await userEvent.click(within(shares[0] ?? document.body).getByRole('radio', { name: '25%' }));
  const [quantity] = screen.getAllByRole<HTMLInputElement>('textbox', { name: 'Amount to close' });
  // The field holds coins, so the position is converted to coins as well before the two are
  // compared. Only the size matters, hence the absolute value below.
  const positionValue = Number(order.position_qty) * Number(order.active_position_avg_price);
  expect(Math.abs(Number(quantity?.value) / positionValue)).toBeCloseTo(0.25, 3);
});

test('sets a take-profit for a part, typed as its profit, and a stop-loss for the whole position', async () => {
  // Take-profits are typed as the profit in USDT.
  SetAppPreferences('tpInputMode', 'pnl');
  const { order, read } = await openLong();
  render(<SheetsForTests />);
  act(() => openPartExits(order));
  // Both exits have fields with the same names, and those of the take-profit come first. The field
  // is cleared before typing, as the text would otherwise be added to what it contains.
  const type = async (name: string, text: string) => {
    const [ofTakeProfit] = await screen.findAllByRole('textbox', { name });
    if (!ofTakeProfit) throw new Error(`There is no ${name}`);
    await userEvent.clear(ofTakeProfit);
    await userEvent.type(ofTakeProfit, text);
  };
  await type('Close at', '10');
  // The quantity is changed after the profit, so the price has to follow: a profit of 10 USDT on
  // 0.005 needs a price that is 2,000 above the average price, before fees.
  await type('Amount to close', '0.005');
  // Returns of the take-profit now refer to the margin of its part.
  expect(screen.getAllByText(/margin of 100 USDT/)).toHaveLength(1);
  // The quantity of the stop-loss stays at the whole position.
  await userEvent.click(screen.getByRole('radio', { name: '20%' }));
  await pressSet();
  const parts = async () => partExitsOf(await read());
  await waitFor(async () => expect(await parts()).toHaveLength(2));
  const [tp, sl] = await parts();
  // A stop-loss for the whole position is listed among the parts, too, with the full quantity
  // written out.
  expect(sl).toMatchObject({ by: 'percent', value: '20', quantity: order.position_qty });
  // The profit was only a way of typing. What is stored is the price calculated from it.
  expect(tp).toMatchObject({ by: 'price', quantity: '0.005' });
  // The profit must also cover the fee for opening the whole position.
  const profitOfPart = (Number(tp?.value) - Number(order.active_position_avg_price)) * 0.005;
  // With 0.005, the two limits mean a price between 2,000 and 2,100 above the average price: more
  // than the bare profit requires, but only by about the fees.
  expect(profitOfPart).toBeGreaterThan(10);
  expect(profitOfPart).toBeLessThan(10.5);
});

test('an exit of a part keeps its quantity and slippage limit when it is changed', async () => {
  const { order, read } = await openLong();
  const part = { mode: 'sl', by: 'percent', quantity: '0.002', slippage: '0.01' } as const;
  await setPartExit(order, { ...part, value: '10' }, noop);
  render(<SheetsForTests />);
  // `order` was read before the exit was set, so the sheet has to fetch the current exits itself
  // to offer the button below.
  act(() => openPartExits(order));
  await userEvent.click(await screen.findByRole('button', { name: /^Change,/ }));
  await userEvent.click(await screen.findByRole('radio', { name: '20%' }));
  await pressSet();
  // The list must have one entry: the change replaces the exit instead of adding a second one.
  // Only the percentage was chosen anew, so the quantity and the slippage limit must come from the
  // existing exit.
  await waitFor(async () => expect(partExitsOf(await read())).toMatchObject([{ ...part, value: '20' }]));
});

test('the start of a trailing exit for a part can be changed after that of the whole position has begun', async () => {
  const { order, read } = await openLong();
  // Without `from`, the trailing begins at once. The exit for the part gets a start at a return of
  // 50 % and therefore still waits.
  const trailing = { mode: 'tp', by: 'trailing', value: '5' } as const;
  await setOneClickExits(order, [trailing], noop);
  await setPartExit(await read(), { ...trailing, from: '50', quantity: '0.002' }, noop);
  const changedOrder = await read();
  // This flag belongs to the whole position and says nothing about the exit of the part.
  expect(changedOrder.is_triggered_trailing).toBe(true);
  expect(changedOrder.partExits).toHaveLength(1);
  render(<SheetsForTests />);
  act(() => openPartExits(changedOrder));
  await userEvent.click(await screen.findByRole('button', { name: /^Change,/ }));
  const start = await screen.findByRole<HTMLInputElement>('textbox', { name: 'Start at a return of' });
  // If the form applied the flag of the whole position to this exit, the field would be locked
  // although its trailing hasn't begun.
  expect(start).toMatchObject({ value: '50', readOnly: false });
});

test('disables the buttons of an exit while another change of the position is in progress', async () => {
  const { order, read } = await openLong();
  await setPartExit(order, { mode: 'sl', by: 'percent', value: '10' }, noop);
  const changedOrder = await read();
  render(<SheetsForTests />);
  act(() => openPartExits(changedOrder));
  const areDisabled = () =>
    screen
      .getAllByRole('button', { name: /^(Change|Cancel order),/ })
      .map((button) => button.hasAttribute('disabled'));
  // One exit has two buttons, one to change and one to cancel it. Both must be enabled first, or
  // the later check would prove nothing.
  await waitFor(() => expect(areDisabled()).toEqual([false, false]));
  // The lock is shared by key: whatever changes this position marks the same key as busy, and the
  // sheet has to observe it.
  const lockKey = oneClickLockKey(order.hm_order_id);
  act(() => setBusy(lockKey, true));
  expect(areDisabled()).toEqual([true, true]);
  // The busy state isn't part of the rendered tree, so it is released by hand.
  act(() => setBusy(lockKey, false));
});

test('changing an exit for more than the remaining position limits it to the position', async () => {
  const { order, read } = await openLong();
  // Without a quantity, the exit is for the whole position.
  await setPartExit(order, { mode: 'sl', by: 'percent', value: '10' }, noop);
  // Closed after the exit was set, so that the exit is for more than what is left.
  await closeOneClickPart(order, '0.01', noop);
  const { position_qty: remaining } = await read();
  render(<SheetsForTests />);
  act(() => openPartExits(order));
  // The service counts the profit since the opening.
  await screen.findByText(/include the parts that are closed/);
  await userEvent.click(await screen.findByRole('button', { name: /^Change,/ }));
  await userEvent.click(await screen.findByRole('radio', { name: '20%' }));
  await pressSet();
  // The quantity is cut to the remaining position, rather than the change being refused or sent
  // with the old quantity.
  await waitFor(async () =>
    expect(partExitsOf(await read())).toMatchObject([{ value: '20', quantity: remaining }]),
  );
});

test('does not set an exit again that is gone, but keeps what the user has chosen', async () => {
  const { order, read } = await openLong();
  const part = { mode: 'sl', by: 'percent', quantity: '0.002' } as const;
  await setPartExit(order, { ...part, value: '10' }, noop);
  render(<SheetsForTests />);
  act(() => openPartExits(order));
  await userEvent.click(await screen.findByRole('button', { name: /^Change,/ }));
  await userEvent.click(await screen.findByRole('radio', { name: '20%' }));
  // The exit is removed behind the form, which is already open for changing it. Its id is known
  // only from the service.
  const [known] = partExitsOf(await read());
  await removePartExit(order, known?.id ?? '', noop);
  // Set must not be pressed before the sheet has noticed the removal, since this test is about an
  // exit that is known to be gone.
  await waitFor(() => expect(screen.queryByRole('button', { name: /^Change,/ })).toBeNull());
  await pressSet();
  // The button is enabled again when the attempt has ended, so the checks below can read the state
  // once, without waiting.
  await waitFor(() => expect(screen.getByRole('button', { name: 'Set' })).toHaveProperty('disabled', false));
  expect(screen.getByRole('radio', { name: '20%', checked: true })).toBeTruthy();
  expect(partExitsOf(await read())).toEqual([]);
});

test('sets the stop-loss of a part again if it was cancelled after a lost response', async () => {
  const { order, read, sandbox } = await openLong();
  // The recovery searches for records created since the request, by the sandbox's clock.
  syncServerTime(sandbox.clock.now());
  // Both calls send exactly the same exit. The second one must not be mistaken for a repetition of
  // the first, whose response was lost.
  const set = () => setPartExit(order, { mode: 'sl', by: 'percent', value: '10', quantity: '0.002' }, noop);
  const path = `/tradingBotApiHost/futures_lite/${order.hm_order_id}/add_tpsl`;
  await sandbox.simulate('faults', { path, kind: 'lostResponse', times: 1 });
  // Not awaited here, because it keeps searching for its outcome until the search is ended below.
  const pendingRequest = set();
  // The service has carried out the request, and only its response is lost, so the exit exists.
  await waitFor(async () => expect((await read()).partExits).toHaveLength(1));
  // Ends the search for the outcome, like a restart of the app.
  notifyUserChange();
  await pendingRequest;
  const [part] = (await read()).partExits ?? [];
  await removePartExit(order, part?.id ?? '', noop);
  // The exit found from the first request was cancelled since. Reporting success without sending
  // anything would leave the position without its stop-loss, which the count below would reveal.
  expect(await set()).toMatchObject({ status: 'accepted' });
  expect((await read()).partExits).toHaveLength(1);
});

test('does not report an exit of a part as cancelled if it has fired meanwhile', async () => {
  const { order, read, sandbox } = await openLong();
  await setPartExit(order, { mode: 'sl', by: 'percent', value: '10', quantity: '0.002' }, noop);
  await setOneClickExits(await read(), [{ mode: 'sl', by: 'percent', value: '20' }], noop);
  const [part] = (await read()).partExits ?? [];
  const path = `/tradingBotApiHost/futures_lite/${order.hm_order_id}/`;
  /** The next request of this kind never arrives. */
  const lose = (action: string) =>
    sandbox.simulate('faults', { path: path + action, kind: 'drop', times: 1 });
  // With a leverage of 10, this costs 15 % of the margin: the first fall triggers the exit at 10 %, the second the one at 20 %.
  const fall = async () => {
    // The falls multiply: 0.985 × 0.985 is about 0.970, which is 3 % below the start and costs
    // about 30 % of the margin. So the first fall passes only the exit at 10 %, and the second
    // also the one at 20 %.
    await sandbox.movePrice('BTC', 0.985);
  };
  await lose('cancel_tpsl');
  // The exit fires before the removal is tried. As the cancelling request is dropped, only the
  // trigger can have made it disappear.
  await fall();
  expect(await removePartExit(order, part?.id ?? '', noop)).toMatchObject({ error: { code: 'ORDER_GONE' } });

  // The triggered exit is gone, too, which doesn't prove its removal.
  await lose('tpsl');
  // The spy still calls the real method. It only shows when the request has been made.
  const edit = vi.spyOn(OneClickAPI, 'editTPSL');
  // An empty value removes the stop-loss. The call isn't awaited, so that the price can fall while
  // its outcome is still open.
  const removing = setOneClickExits(await read(), [{ mode: 'sl', by: 'percent', value: '' }], noop);
  await vi.waitFor(() => expect(edit).toHaveBeenCalled());
  await fall();
  // The stop-loss may be missing because it was removed or because it fired. Neither can be
  // proven, so the result is neither a success nor a failure.
  expect(await removing).toMatchObject({ status: 'unknown' });
});

test('a take-profit for a half and a stop-loss for all keep their quantities when both are changed', async () => {
  // `acceptedModes` lists the accepted exits. As it is empty, the form stays open.
  const onSend = vi.fn<Parameters<typeof ExitForm>[0]['onSend']>().mockResolvedValue({ acceptedModes: [] });
  // A quantity of 1 at a price of 100 with a leverage of 10 gives the margin of 10 used below.
  // Without fees, the stop-loss at 95 loses 5, half of the margin.
  const entry = { isLong: true, price: 100, leverage: 10, fee: 0 };
  render(
    <ExitForm
      positionToExit={{
        symbol: pairForTests('BTC.PERP/USDT'),
        coin: 'USDT',
        margin: 10,
        isLong: true,
        openQuantity: 1,
        prices: { LASTPRICE: 100 },
        returnAt: (price) => returnAtPrice(entry, price),
        priceAt: (rate) => priceAtReturn(entry, rate),
      }}
      ExitOptions={ManualExitOptions}
      hasQuantity
      existingExits={[
        { mode: 'tp', by: 'price', value: '120', quantity: '0.5', id: '1' },
        { mode: 'sl', by: 'price', value: '95', id: '2' },
      ]}
      lockKey="test"
      onSend={onSend}
      onDone={noop}
    />,
  );
  // Both exits are opened for changing before Set is pressed once, so the form has to keep two
  // quantities apart.
  for (const pencil of screen.getAllByRole('button', { name: /^Change,/ })) await userEvent.click(pencil);
  await pressSet();
  // Without a quantity, the exit closes the whole position.
  expect(onSend.mock.calls[0]?.[0].map(({ quantity }) => quantity)).toEqual(['0.5', undefined]);
});
