/*
 * Tests the exits of one-click openings that aren't filled yet, both on the card of a pending
 * position and in the form that precedes the opening. The requests go to a sandbox: `openLong`
 * supplies a pending order and a way to read it again, while the other tests start a sandbox
 * themselves and must connect the app to it before they render. Sheets are opened from outside the
 * rendered tree, so `SheetsForTests` has to be rendered to show them.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { type Exit, noExits } from '@/futures/exits/exit';
import { useRecommendedSlippage } from '@/futures/screens/components/SlippageRow';
import { PendingPositionCard } from '@/futures/screens/oneClick/progress/PendingPositionCard';
import { useExitProblem } from '@/futures/screens/open/oneClick/useExitProblem';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import { noop, openLong, pressSet } from './oneClickExitsForTests';
import { openExitsOfOpening } from './openExitsOfOpening';

// An open sheet would otherwise still be there for the next test, whose queries could find its
// fields.
afterEach(() => act(discardSheets));

// Goes through the same steps twice: the first answer keeps the stop-loss, the second one cancels
// it.
test('asks before an emptied field cancels the stop-loss of a pending position', async () => {
  const { order, read } = await openLong(undefined, undefined, {
    mode: 'Limit',
    price: '30000',
    exits: [{ mode: 'sl', by: 'percent', value: '20' }],
  });
  // The card opens the form in `SheetsForTests`, and the question appears in `OverlayHost`.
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
    // Setting an emptied field means removing its exit, which leads to the question.
    await pressSet();
  };
  await emptyStopLoss();
  // The form also has a take-profit, so the question names what is cancelled.
  await screen.findByText('Stop-loss It will no longer close your position.');
  await userEvent.click(screen.getByRole('button', { name: 'Keep it' }));
  // Compares with what the server has stored, since the form itself still shows an empty field.
  expect((await read()).exits).toEqual(order.exits);
  // The field in the open sheet is empty by now. A new sheet begins with the stored stop-loss, so
  // `emptyStopLoss` finds 29430 again.
  act(discardSheets);
  await emptyStopLoss();
  await userEvent.click(await screen.findByRole('button', { name: 'Cancel order' }));
  // The request starts after the click, so the stored exits change a little later.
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
  // A profit of 20 USDT less the leader's share of 0.25 leaves 20 × 0.75 = 15 USDT.
  expect((await screen.findByText(/^Estimated profit/)).textContent).toContain('+15 USDT');
});

test('checks the exits of a copied coin-margined position against the displayed price', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  setDependenciesForTests(sandbox.origin, signedIn);
  const symbol = pairForTests('USDT.PERP/BTC', { options: { futuresMode: GridFuturesMode.coin_m } });
  // A take-profit at the given price, in the displayed pair's quotation.
  const at = (value: string): Exit[] => [{ mode: 'tp', by: 'price', value }];
  const copy = { symbol, leverage: 10, investInfo: { invest: '0.01' } };
  // "SELL" is the side of the displayed pair, unlike in `openLong`. The take-profit of a short position must be below the market
  // price.
  const { result } = renderHook(() => ({
    good: useExitProblem(copy, at('50000'))('SELL'),
    bad: useExitProblem(copy, at('99000'))('SELL'),
  }));
  // There is also no problem to report while the market price is unknown. Once `bad` has one, the
  // check has its data, and the missing problem of `good` means that 50000 is accepted.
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
  // The opening price appears once. A second match would mean that it also stands in the place of
  // the current price.
  expect(screen.getAllByText(/12,345.67/)).toHaveLength(1);
});

test('sets exits before the position is opened', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  setDependenciesForTests(sandbox.origin, signedIn);
  const onEnter = vi.fn();
  const symbol = pairForTests('BTC.PERP/USDT');
  // Loads the recommended slippage before the sheet opens, so that switching the limit on can
  // choose it. The result is expected as `isRecommended` below.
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
  // Without a second row, the click would land on the body and the search for the switch would
  // fail.
  await userEvent.click(slippage ?? document.body);
  await userEvent.click(await screen.findByRole('switch', { name: 'Slippage limit' }));
  await userEvent.click(screen.getByRole('button', { name: 'Save' }));
  await pressSet();
  // The list has a single element: the take-profit was left empty and isn't passed on.
  expect(onEnter).toHaveBeenCalledWith([
    expect.objectContaining({ mode: 'sl', by: 'percent', value: '20', isRecommended: true }),
  ]);

  // The next exit starts with the settings of the last one.
  act(discardSheets);
  // No exits or slippage are passed here, so a limit in the new sheet can come only from the
  // remembered settings.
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
  // `getByText` accepts exactly one match: the take-profit has kept its own setting, because the
  // limit was switched on for the stop-loss alone.
  expect(screen.getByText('Slippage limit: none')).toBeTruthy();
});
