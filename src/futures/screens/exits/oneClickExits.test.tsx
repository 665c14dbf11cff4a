import { act, render, renderHook, screen, waitFor, within } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { setBusy } from '@/change/busy';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { useToasts } from '@/component/toast/toasts';
import { closeOneClickPart } from '@/futures/close/closeOneClick';
import { partExitsOf, wholeExitsOf } from '@/futures/exits/displayedExits';
import { type Exit, type Exits, noExits } from '@/futures/exits/exit';
import { reportExitsOutcome } from '@/futures/exits/reportMissingExits';
import { priceAtReturn, returnAtPrice } from '@/futures/exits/returnAtPrice';
import { parseExits, parsePartExits, serializeExits } from '@/futures/exits/serializeExits';
import { removePartExit, setOneClickExits, setPartExit } from '@/futures/exits/setOneClickExits';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { oneClickLockKey } from '@/futures/oneClick/oneClickChanges';
import { type NewPosition, openOneClick } from '@/futures/open/oneClick/openOneClick';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { useRecommendedSlippage } from '@/futures/screens/components/SlippageRow';
import { PendingPositionCard } from '@/futures/screens/oneClick/progress/PendingPositionCard';
import { useExitProblem } from '@/futures/screens/open/oneClick/useExitProblem';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { syncServerTime } from '@/network/clock/now';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { notifyUserChange } from '@/network/user/userChange';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import { ExitForm } from './ExitForm';
import { ManualExitOptions } from './ManualExitOptions';
import { openExitsOfOpening } from './openExitsOfOpening';
import { openExitsOfPosition, openPartExits } from './openOneClickExits';

test.each<[Exit, object]>([
  [
    { mode: 'tp', by: 'percent', value: '10' },
    { mode: 'simple_rate', details: [{ value: '0.1' }] },
  ],
  [
    { mode: 'sl', by: 'percent', value: '10' },
    { mode: 'simple_rate', details: [{ value: '-0.1' }] },
  ],
  // A negative stop-loss locks in a profit.
  [
    { mode: 'sl', by: 'percent', value: '-5' },
    { mode: 'simple_rate', details: [{ value: '0.05' }] },
  ],
  [
    { mode: 'sl', by: 'amount', value: '30' },
    { mode: 'simple_amount', details: [{ value: '-30' }] },
  ],
  [
    { mode: 'tp', by: 'price', value: '70000' },
    { mode: 'simple_price', details: [{ value: '70000' }] },
  ],
  [
    { mode: 'tp', by: 'trailing', value: '2', from: '10', quantity: '0.5' },
    { mode: 'simple_trailing', trailing: { draw_down: '0.02', trigger_rate: '0.1' }, amount: '0.5' },
  ],
])('saves %o and shows it again as typed', (exit, side) => {
  const stored = serializeExits([exit]);
  const name = exit.mode === 'tp' ? 'profit' : 'loss';
  expect(JSON.parse(stored)).toEqual({ [name]: side, version: 'v2' });
  expect(parseExits(stored)).toContainEqual(exit);
});

test.each(['', '0', '0.00', '-'])(
  'does not save "%s" as a stop-loss, which would close the position at once',
  (value) => {
    expect(serializeExits([{ mode: 'sl', by: 'percent', value }])).toBe('');
  },
);

test('ignores stored exits without a value', () => {
  expect(
    parseExits({ profit: { mode: 'simple_trailing' }, loss: { mode: 'simple_rate', details: [] } }),
  ).toEqual(noExits);
});

test('exits in an unknown unit can be cancelled, but are neither read as prices nor saved again', () => {
  const stored = { mode: 'simple_ticks', value: '5', amount: '0.5', id: '7', conf_type: 'loss' };
  // `by` is only a placeholder. Without a value, the exit isn't saved.
  const unclear = { mode: 'sl', by: 'price', value: '', quantity: '0.5', id: '7', isUnclear: true };
  expect(parsePartExits({ loss_conf_list: [stored] })).toEqual([unclear]);
  const whole = parseExits({ loss: { mode: 'simple_ticks', details: [{ value: '5' }] } });
  expect(whole).toEqual([noExits[0], { mode: 'sl', by: 'price', value: '', isUnclear: true }]);
});

const noop = () => {};
afterEach(() => act(discardSheets));

/** Opens a long position with leverage 10 in a new sandbox. Returns it with a function that reloads it. */
const openLong = async (
  pair = 'BTC.PERP/USDT',
  invest = '100',
  terms: Pick<NewPosition, 'mode' | 'price' | 'exits'> = { mode: 'Market' },
) => {
  const sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  onTestFinished(() => sandbox.close());
  setDependenciesForTests(sandbox.origin, signedIn);
  await queries.fetch(leverageTiersOf(pair));
  const isInverted = !pair.endsWith('/USDT');
  const outcome = await openOneClick(
    {
      symbol: pairForTests(pair),
      // Coin-margined pairs are displayed inverted, so selling opens a long position.
      side: isInverted ? 'SELL' : 'BUY',
      leverage: 10,
      investInfo: { invest },
      available: '1000',
      ...terms,
      ...(isInverted && { ui_extra_data: JSON.stringify({ mode: 'coin_margin' }) }),
    },
    noop,
  );
  if (outcome.status !== 'accepted') throw new Error(JSON.stringify(outcome));
  const read = () => firstValueFrom(OneClickAPI.getOrder(outcome.reply));
  return { order: await read(), read, sandbox };
};

test('sends no stop-loss if another device has set a take-profit, and shows it before the next attempt', async () => {
  const { order, read } = await openLong();
  render(<SheetsForTests />);
  act(() => openExitsOfPosition(order));
  const setStop = async () => {
    // Only the stop-loss has a button for 20%.
    await userEvent.click(await screen.findByRole('radio', { name: '20%' }));
    const set = screen.getByRole('button', { name: 'Set' });
    await waitFor(() => expect(set).toHaveProperty('disabled', false));
    await userEvent.click(set);
  };
  await screen.findByRole('radio', { name: '20%' });

  // Another device sets the take-profit while the sheet is open.
  const profit = { mode: 'tp', by: 'percent', value: '50' } as const;
  await setOneClickExits(order, [profit], noop);
  await setStop();
  await screen.findByText(/profit: \+50 USDT/);
  expect((await read()).exits).toMatchObject([profit, { value: '' }]);
  await setStop();
  await waitFor(async () =>
    expect((await read()).exits).toEqual([profit, { mode: 'sl', by: 'percent', value: '20' }]),
  );
});

test('reports a rejected stop-loss in a dialog, but not a rejected removal', async () => {
  const { order, sandbox } = await openLong();
  render(<OverlayHost />);
  const path = `/tradingBotApiHost/futures_lite/${order.hm_order_id}/tpsl`;
  // `known`: the exits before the change.
  const change = async (value: string, known: readonly Exit[] = noExits) => {
    await sandbox.simulate('faults', { path, kind: 'errorCode', times: 1 });
    const exits = [{ mode: 'sl', by: 'percent', value }] as const;
    await act(() =>
      setOneClickExits(order, exits, reportExitsOutcome(exits, known, order.hm_order_id, 'Set')),
    );
  };
  // Removes the stop-loss.
  await change('');
  expect(screen.queryByRole('dialog')).toBeNull();
  await change('20');
  expect((await screen.findByRole('dialog')).textContent).toContain('Your stop-loss was not set');
  await change('20', [{ mode: 'sl', by: 'price', value: '40000' }]);
  await waitFor(() =>
    expect(screen.getByRole('dialog').textContent).toContain('Your stop-loss was not changed'),
  );
  // Another device has removed the displayed stop-loss.
  const removed: Exits = [noExits[0], { mode: 'sl', by: 'price', value: '40000' }];
  const exits = [{ mode: 'sl', by: 'percent', value: '20' }] as const;
  const report = reportExitsOutcome(exits, removed, order.hm_order_id, 'Set');
  await act(() => setOneClickExits({ ...order, exits: removed }, exits, report));
  await waitFor(() => expect(screen.getByRole('dialog').textContent).toContain('Stop-loss Not set'));
  // Closes the dialog.
  act(notifyUserChange);
});

test('part of a coin-margined position is typed in coins and closed in dollars', async () => {
  const { order, read } = await openLong('USDT.PERP/BTC', '0.0003');
  const part = { mode: 'sl', by: 'price', value: '50000', quantity: '0.002' } as const;
  await setPartExit(order, part, noop);
  const changedOrder = await read();
  const [sent] = changedOrder.partExits ?? [];
  // The traded pair's price is in BTC per dollar.
  expect(Number(sent?.quantity) * Number(order.active_position_avg_price)).toBeCloseTo(0.002, 4);
  expect(partExitsOf(changedOrder)).toMatchObject([part]);

  // Shares of the position are chosen by buttons instead of a slider.
  SetAppPreferences('futuresPercentageRateSetting', 'tradeButton');
  render(<SheetsForTests />);
  act(() => openPartExits(changedOrder));
  const shares = await screen.findAllByRole('radiogroup', { name: 'Share of the position' });
  await userEvent.click(within(shares[0] ?? document.body).getByRole('radio', { name: '25%' }));
  const [quantity] = screen.getAllByRole<HTMLInputElement>('textbox', { name: 'Amount to close' });
  const positionValue = Number(order.position_qty) * Number(order.active_position_avg_price);
  expect(Math.abs(Number(quantity?.value) / positionValue)).toBeCloseTo(0.25, 3);
});

test('sets a take-profit for a part, typed as its profit, and a stop-loss for the whole position', async () => {
  // Take-profits are typed as the profit in USDT.
  SetAppPreferences('tpInputMode', 'pnl');
  const { order, read } = await openLong();
  render(<SheetsForTests />);
  act(() => openPartExits(order));
  const type = async (name: string, text: string) => {
    const [ofTakeProfit] = await screen.findAllByRole('textbox', { name });
    if (!ofTakeProfit) throw new Error(`There is no ${name}`);
    await userEvent.clear(ofTakeProfit);
    await userEvent.type(ofTakeProfit, text);
  };
  await type('Close at', '10');
  await type('Amount to close', '0.005');
  // Returns of the take-profit now refer to the margin of its part.
  expect(screen.getAllByText(/margin of 100 USDT/)).toHaveLength(1);
  // The quantity of the stop-loss stays at the whole position.
  await userEvent.click(screen.getByRole('radio', { name: '20%' }));
  await userEvent.click(screen.getByRole('button', { name: 'Set' }));
  const parts = async () => partExitsOf(await read());
  await waitFor(async () => expect(await parts()).toHaveLength(2));
  const [tp, sl] = await parts();
  expect(sl).toMatchObject({ by: 'percent', value: '20', quantity: order.position_qty });
  expect(tp).toMatchObject({ by: 'price', quantity: '0.005' });
  // The profit must also cover the fee for opening the whole position.
  const profitOfPart = (Number(tp?.value) - Number(order.active_position_avg_price)) * 0.005;
  expect(profitOfPart).toBeGreaterThan(10);
  expect(profitOfPart).toBeLessThan(10.5);
});

test('an exit of a part keeps its quantity and slippage limit when it is changed', async () => {
  const { order, read } = await openLong();
  const part = { mode: 'sl', by: 'percent', quantity: '0.002', slippage: '0.01' } as const;
  await setPartExit(order, { ...part, value: '10' }, noop);
  render(<SheetsForTests />);
  act(() => openPartExits(order));
  await userEvent.click(await screen.findByRole('button', { name: /^Change,/ }));
  await userEvent.click(await screen.findByRole('radio', { name: '20%' }));
  await userEvent.click(screen.getByRole('button', { name: 'Set' }));
  await waitFor(async () => expect(partExitsOf(await read())).toMatchObject([{ ...part, value: '20' }]));
});

test('the start of a trailing exit for a part can be changed after that of the whole position has begun', async () => {
  const { order, read } = await openLong();
  const trailing = { mode: 'tp', by: 'trailing', value: '5' } as const;
  await setOneClickExits(order, [trailing], noop);
  await setPartExit(await read(), { ...trailing, from: '50', quantity: '0.002' }, noop);
  const changedOrder = await read();
  expect(changedOrder.is_triggered_trailing).toBe(true);
  expect(changedOrder.partExits).toHaveLength(1);
  render(<SheetsForTests />);
  act(() => openPartExits(changedOrder));
  await userEvent.click(await screen.findByRole('button', { name: /^Change,/ }));
  const start = await screen.findByRole<HTMLInputElement>('textbox', { name: 'Start at a return of' });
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
  await waitFor(() => expect(areDisabled()).toEqual([false, false]));
  const lockKey = oneClickLockKey(order.hm_order_id);
  act(() => setBusy(lockKey, true));
  expect(areDisabled()).toEqual([true, true]);
  act(() => setBusy(lockKey, false));
});

test('changing an exit for more than the remaining position limits it to the position', async () => {
  const { order, read } = await openLong();
  // Without a quantity, the exit is for the whole position.
  await setPartExit(order, { mode: 'sl', by: 'percent', value: '10' }, noop);
  await closeOneClickPart(order, '0.01', noop);
  const { position_qty: remaining } = await read();
  render(<SheetsForTests />);
  act(() => openPartExits(order));
  // The service counts the profit since the opening.
  await screen.findByText(/include the parts that are closed/);
  await userEvent.click(await screen.findByRole('button', { name: /^Change,/ }));
  await userEvent.click(await screen.findByRole('radio', { name: '20%' }));
  await userEvent.click(screen.getByRole('button', { name: 'Set' }));
  await waitFor(async () =>
    expect(partExitsOf(await read())).toMatchObject([{ value: '20', quantity: remaining }]),
  );
});

test('an exit of the position with a partial quantity keeps that quantity when its value is changed', async () => {
  const { order, read } = await openLong();
  await setOneClickExits(order, [{ mode: 'sl', by: 'percent', value: '10', quantity: '0.002' }], noop);
  const positionToExit = await read();
  render(<SheetsForTests />);
  act(() => openExitsOfPosition(positionToExit));
  await userEvent.click(await screen.findByRole('radio', { name: '20%' }));
  await userEvent.click(screen.getByRole('button', { name: 'Set' }));
  await waitFor(async () =>
    expect(wholeExitsOf(await read())?.[1]).toMatchObject({ quantity: '0.002', value: '20' }),
  );
});

test('a trailing exit shows no error before its distance is typed', async () => {
  const { order } = await openLong();
  render(<SheetsForTests />);
  act(() => openExitsOfPosition(order));
  await userEvent.click(await screen.findByRole('checkbox', { name: 'Trailing' }));
  const distance = screen.getByRole('textbox', { name: 'Callback' });
  expect(screen.queryByText(/how far the price has to turn back/)).toBeNull();
  expect(screen.getByRole('button', { name: 'Set' })).toHaveProperty('disabled', true);
  await userEvent.type(distance, '0');
  expect(screen.getByText(/how far the price has to turn back/)).toBeTruthy();
});

test('emptying the fields cancels a trailing stop-loss after a confirmation', async () => {
  const { order, read } = await openLong();
  await setOneClickExits(order, [{ mode: 'sl', by: 'trailing', value: '5' }], noop);
  const changedOrder = await read();
  expect(changedOrder.exits?.[1]).toMatchObject({ by: 'trailing', value: '5' });
  const activated = wholeExitsOf({ ...changedOrder, is_triggered_trailing: true });
  expect(activated?.map(({ hasBegun }) => hasBegun)).toEqual([false, true]);
  render(
    <>
      <SheetsForTests />
      <OverlayHost />
    </>,
  );
  act(() => openExitsOfPosition(changedOrder));
  await userEvent.click(await screen.findByRole('checkbox', { name: 'Trailing', checked: true }));
  await userEvent.click(screen.getByRole('button', { name: 'Set' }));
  await userEvent.click(await screen.findByRole('button', { name: 'Keep it' }));
  expect((await read()).exits).toEqual(changedOrder.exits);
  await userEvent.click(screen.getByRole('button', { name: 'Set' }));
  await userEvent.click(await screen.findByRole('button', { name: 'Cancel order' }));
  await waitFor(async () => expect((await read()).exits).toEqual(noExits));
});

test('asks before an emptied field cancels the stop-loss of a pending position', async () => {
  const { order, read } = await openLong(undefined, undefined, {
    mode: 'Limit',
    price: '30000',
    exits: [{ mode: 'sl', by: 'percent', value: '20' }],
  });
  render(
    <>
      <PendingPositionCard order={order} isActive={false} />
      <SheetsForTests />
      <OverlayHost />
    </>,
  );
  const emptyStopLoss = async () => {
    await userEvent.click(screen.getByRole('button', { name: /^Profit/ }));
    // The price at which 20% of the margin is lost.
    await userEvent.clear(await screen.findByDisplayValue('29430'));
    await userEvent.click(screen.getByRole('button', { name: 'Set' }));
  };
  await emptyStopLoss();
  // The form also has a take-profit, so the question names what is cancelled.
  await screen.findByText('Stop-loss It will no longer close your position.');
  await userEvent.click(screen.getByRole('button', { name: 'Keep it' }));
  expect((await read()).exits).toEqual(order.exits);
  act(discardSheets);
  await emptyStopLoss();
  await userEvent.click(await screen.findByRole('button', { name: 'Cancel order' }));
  await waitFor(async () => expect((await read()).exits).toEqual(noExits));
});

test("the estimated profit of a pending copied position excludes the leader's share", async () => {
  const { order } = await openLong(undefined, undefined, {
    mode: 'Limit',
    price: '30000',
    exits: [{ mode: 'tp', by: 'percent', value: '20' }],
  });
  render(
    <>
      <PendingPositionCard
        order={{ ...order, copy_type: 'copy_trade', share_ratio: '0.25' }}
        isActive={false}
      />
      <SheetsForTests />
    </>,
  );
  await userEvent.click(screen.getByRole('button', { name: /^Profit/ }));
  expect((await screen.findByText(/^Estimated profit/)).textContent).toContain('+15 USDT');
});

test('does not set an exit again that is gone, but keeps what the user has chosen', async () => {
  const { order, read } = await openLong();
  const part = { mode: 'sl', by: 'percent', quantity: '0.002' } as const;
  await setPartExit(order, { ...part, value: '10' }, noop);
  render(<SheetsForTests />);
  act(() => openPartExits(order));
  await userEvent.click(await screen.findByRole('button', { name: /^Change,/ }));
  await userEvent.click(await screen.findByRole('radio', { name: '20%' }));
  const [known] = partExitsOf(await read());
  await removePartExit(order, known?.id ?? '', noop);
  await waitFor(() => expect(screen.queryByRole('button', { name: /^Change,/ })).toBeNull());
  await userEvent.click(screen.getByRole('button', { name: 'Set' }));
  await waitFor(() => expect(screen.getByRole('button', { name: 'Set' })).toHaveProperty('disabled', false));
  expect(screen.getByRole('radio', { name: '20%', checked: true })).toBeTruthy();
  expect(partExitsOf(await read())).toEqual([]);
});

test('finds a stop-loss after a lost response, though a part was closed while the sheet was open', async () => {
  const { order, read, sandbox } = await openLong();
  render(<SheetsForTests />);
  act(() => openExitsOfPosition(order));
  await userEvent.click(await screen.findByRole('radio', { name: '20%' }));
  await act(() => closeOneClickPart(order, '0.005', noop));
  await screen.findByText(/include the parts that are closed/);
  const path = `/tradingBotApiHost/futures_lite/${order.hm_order_id}/tpsl`;
  await sandbox.simulate('faults', { path, kind: 'lostResponse', times: 1 });
  const toasts = renderHook(useToasts);
  const earlierToasts = toasts.result.current;
  await userEvent.click(screen.getByRole('button', { name: 'Set' }));
  await waitFor(async () => expect((await read()).exits?.[1]).toMatchObject({ by: 'percent', value: '20' }));
  const texts = () => toasts.result.current.filter((shown) => !earlierToasts.includes(shown));
  await waitFor(() => expect(texts()).toMatchObject([{ text: 'Take-profit / stop-loss saved' }]));
});

test('sets the stop-loss of a part again if it was cancelled after a lost response', async () => {
  const { order, read, sandbox } = await openLong();
  // The recovery searches for records created since the request, by the sandbox's clock.
  syncServerTime(sandbox.clock.now());
  const set = () => setPartExit(order, { mode: 'sl', by: 'percent', value: '10', quantity: '0.002' }, noop);
  const path = `/tradingBotApiHost/futures_lite/${order.hm_order_id}/add_tpsl`;
  await sandbox.simulate('faults', { path, kind: 'lostResponse', times: 1 });
  const pendingRequest = set();
  await waitFor(async () => expect((await read()).partExits).toHaveLength(1));
  // Ends the search for the outcome, like a restart of the app.
  notifyUserChange();
  await pendingRequest;
  const [part] = (await read()).partExits ?? [];
  await removePartExit(order, part?.id ?? '', noop);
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
    await sandbox.movePrice('BTC', 0.985);
  };
  await lose('cancel_tpsl');
  await fall();
  expect(await removePartExit(order, part?.id ?? '', noop)).toMatchObject({ error: { code: 'ORDER_GONE' } });

  // The triggered exit is gone, too, which doesn't prove its removal.
  await lose('tpsl');
  const edit = vi.spyOn(OneClickAPI, 'editTPSL');
  const removing = setOneClickExits(await read(), [{ mode: 'sl', by: 'percent', value: '' }], noop);
  await vi.waitFor(() => expect(edit).toHaveBeenCalled());
  await fall();
  expect(await removing).toMatchObject({ status: 'unknown' });
});

test('a take-profit for a half and a stop-loss for all keep their quantities when both are changed', async () => {
  // `acceptedModes` lists the accepted exits. As it is empty, the form stays open.
  const onSend = vi.fn<Parameters<typeof ExitForm>[0]['onSend']>().mockResolvedValue({ acceptedModes: [] });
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
  for (const pencil of screen.getAllByRole('button', { name: /^Change,/ })) await userEvent.click(pencil);
  await userEvent.click(screen.getByRole('button', { name: 'Set' }));
  // Without a quantity, the exit closes the whole position.
  expect(onSend.mock.calls[0]?.[0].map(({ quantity }) => quantity)).toEqual(['0.5', undefined]);
});

test('checks the exits of a copied coin-margined position against the displayed price', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  setDependenciesForTests(sandbox.origin, signedIn);
  const symbol = pairForTests('USDT.PERP/BTC', { options: { futuresMode: GridFuturesMode.coin_m } });
  const at = (value: string): Exit[] => [{ mode: 'tp', by: 'price', value }];
  const copy = { symbol, leverage: 10, investInfo: { invest: '0.01' } };
  // "SELL" is the side of the displayed pair, unlike in `openLong`. The take-profit of a short position must be below the market
  // price.
  const { result } = renderHook(() => ({
    good: useExitProblem(copy, at('50000'))('SELL'),
    bad: useExitProblem(copy, at('99000'))('SELL'),
  }));
  await waitFor(() => expect(result.current.bad).toBeDefined());
  expect(result.current.good).toBeUndefined();
});

test('the exits of a pending opening show the current price and the opening price', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  setDependenciesForTests(sandbox.origin, signedIn);
  render(<SheetsForTests />);
  act(() =>
    openExitsOfOpening({
      symbol: pairForTests('BTC.PERP/USDT'),
      side: 'BUY',
      leverage: 10,
      investInfo: { invest: '100' },
      orderMode: 'Limit',
      triggerPrice: '12345.67',
      onEnter: noop,
    }),
  );
  // Neither of the two prices is missing.
  await waitFor(() => expect(screen.queryByText('--')).toBeNull());
  expect(screen.getAllByText(/12,345.67/)).toHaveLength(1);
});

test('sets exits before the position is opened', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  setDependenciesForTests(sandbox.origin, signedIn);
  const onEnter = vi.fn();
  const symbol = pairForTests('BTC.PERP/USDT');
  const advice = renderHook(() => useRecommendedSlippage(symbol, 'BUY'));
  await waitFor(() => expect(advice.result.current).toBeDefined());
  render(<SheetsForTests />);
  act(() =>
    openExitsOfOpening({
      symbol,
      side: 'BUY',
      leverage: 10,
      investInfo: { invest: '100' },
      orderMode: 'Limit',
      triggerPrice: '60000',
      onEnter,
    }),
  );
  await userEvent.click(await screen.findByRole('radio', { name: '20%' }));
  // The first one belongs to the take-profit.
  const [, slippage] = screen.getAllByText('Slippage limit: none');
  await userEvent.click(slippage ?? document.body);
  await userEvent.click(await screen.findByRole('switch', { name: 'Slippage limit' }));
  await userEvent.click(screen.getByRole('button', { name: 'Save' }));
  await userEvent.click(screen.getByRole('button', { name: 'Set' }));
  expect(onEnter).toHaveBeenCalledWith([
    expect.objectContaining({ mode: 'sl', by: 'percent', value: '20', isRecommended: true }),
  ]);

  // The next exit starts with the settings of the last one.
  act(discardSheets);
  act(() =>
    openExitsOfOpening({
      symbol,
      side: 'BUY',
      leverage: 10,
      investInfo: { invest: '100' },
      orderMode: 'Market',
      onEnter: noop,
    }),
  );
  // The stop-loss has the recommended limit.
  expect(await screen.findByText('Slippage limit: 0.5%')).toBeTruthy();
  expect(screen.getByText('Slippage limit: none')).toBeTruthy();
});
