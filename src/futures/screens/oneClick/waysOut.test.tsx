/*
 * Tests what the user is told when leaving one-click positions doesn't go as planned: one is
 * closed elsewhere while a question is open, or a reversal fails halfway. Positions are opened in
 * a sandbox that is started anew for each test, and the results are read from the toasts.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { themeSlice } from '@/base/theme/themeSlice';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { loseSheets, useSheets } from '@/component/sheet/appSheet';
import { useToasts } from '@/component/toast/toasts';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { lendForTests } from '@/network/dependency/lendForTests';
import { queries } from '@/network/query/queries';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import { closeOneClick } from '../../close/closeOneClick';
import { transferOrderAPIToUI } from '../../oneClick/OneClickPosition';
import { OneClickAPI } from '../../oneClick/OneClickAPI';
import { openOneClick } from '../../open/openOneClick';
import { leverageTiersOf } from '../../pair/leverageTiers';
import { closeAllOneClick } from '../close/closeAllOneClick';
import { openReverseSheet } from '../reverse/ReverseOneClick';

let sandbox: Sandbox;
beforeEach(async () => {
  // `Date.UTC` counts months from 0, so 5 is June.
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  lendForTests(sandbox.origin, signedIn);
});
// Restoring the mocks keeps a failing `createOrder` out of the next test. The returned promise
// makes the runner wait until the sandbox is closed.
afterEach(() => {
  act(loseSheets);
  vi.restoreAllMocks();
  return sandbox.close();
});

const silent = () => {};
const press = async (name: string) => userEvent.click(await screen.findByRole('button', { name }));
const open = async (pair: string) => {
  await queries.fetch(leverageTiersOf(pair));
  const end = await openOneClick(
    {
      symbol: pairForTests(pair),
      side: 'BUY',
      leverage: 10,
      investInfo: { invest: '100' },
      available: '1000',
      mode: 'Market',
    },
    silent,
  );
  // Stops at a refused opening and shows the reply, instead of failing later for a less obvious
  // reason.
  if (end.end !== 'accepted') throw new Error(JSON.stringify(end));
  return transferOrderAPIToUI(await firstValueFrom(OneClickAPI.getOrder(end.reply)));
};

test('a position that a stop has closed during the question is not told as still open', async () => {
  const shown = [await open('BTC.PERP/USDT'), await open('ETH.PERP/USDT')] as const;
  const toasts = renderHook(useToasts);
  render(<OverlayHost />);
  // Not awaited, because it waits for the answer that is only given by the press below.
  act(() => void closeAllOneClick(shown, themeSlice.read()));
  // `shown` still lists both positions, but only one is left to close when the question is
  // answered.
  await closeOneClick(shown[0], silent);
  await press('Close at market');
  // An array has to match in length too, so a second toast, such as one about a failure, would
  // fail the test.
  await waitFor(() => expect(toasts.result.current).toMatchObject([{ text: '1 position closed' }]));
});

const Sheets = () => useSheets().map(({ id, content }) => <div key={id}>{content}</div>);

test('who has no position any more, since it was closed but not opened again, is told so', async () => {
  const order = await open('BTC.PERP/USDT');
  const toasts = renderHook(useToasts);
  render(<Sheets />);
  act(() => openReverseSheet(order));
  const refusal = { code: 1, message: 'No money' };
  // Only the new order is refused; closing the old position still reaches the sandbox.
  vi.spyOn(OneClickAPI, 'createOrder').mockReturnValue(throwError(() => refusal));
  // The price has to be known first.
  await screen.findByText(/≈/);
  await press('Reverse');
  // The toast may take longer than the one second that `waitFor` allows by default.
  await waitFor(
    () =>
      expect(toasts.result.current).toMatchObject([
        { text: expect.stringContaining('Your position was not reversed') },
      ]),
    { timeout: 8000 },
  );
});
