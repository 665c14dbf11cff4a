/*
 * Tests the reversal of one-click positions against a sandbox, from the notes on the sheet to the
 * outcome of a refused order. A test first opens a position with `openPosition`, then shows the
 * reversal sheet or calls `reverseOneClick` directly. Limits and refusals are forced by spies on
 * `OneClickAPI`, which are set after the opening so that they can't affect it.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import { firstValueFrom, of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { PhoneForTests } from '@/component/page/PhoneForTests';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { closeOneClickPart } from '@/futures/close/closeOneClick';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { positionLimit } from '@/futures/open/oneClick/usePositionLimit';
import { reverseOneClick } from '@/futures/reverse/reverseOneClick';
import { openReverseSheet } from '@/futures/screens/reverse/openReverseSheet';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { queries } from '@/network/query/queries';
import { notifyUserChange } from '@/network/user/userChange';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { StepRecords } from './detail/recordTabs';
import { noop, openPosition, press, startSandboxForEachTest } from './positionActionsForTests';
import { sizesOf } from './sizes';

const getSandbox = startSandboxForEachTest();

test('warns that a reversal ignores the slippage limit of the position', async () => {
  const order = await openPosition('BTC.PERP/USDT', { mode: 'OneClick', slippage: '0.005' });
  render(<SheetsForTests />);
  act(() => openReverseSheet(order));
  expect(await screen.findByText('Slippage limit')).toBeTruthy();
  expect(screen.getByText('None')).toBeTruthy();
});

test('records of a coin-margined position and its reversal show the part that the user has closed', async () => {
  // Fee rates are only loaded for signed-in users.
  signInForTests(getSandbox().origin, signedIn, { isEnableManualAccount: true });
  const opened = await openPosition('USDT.PERP/BTC', { investInfo: { invest: '0.01' }, available: '1' });
  // Moves the price between opening and closing, so that an amount converted at the current price
  // would differ from one converted at the opening price.
  await getSandbox().movePrice('BTC', 0.9);
  // The 0.05 BTC become dollars at the average price of `opened`, because this pair trades
  // dollars.
  const { toTraded } = sizesOf(opened, pairForTests('USDT.PERP/BTC'));
  await closeOneClickPart(opened, toTraded('0.05'), noop);
  // Fetched again, since `opened` was read before the partial close.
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

test('does not close a position for a reversal if the pair does not allow its new size', async () => {
  const order = await openPosition('BTC.PERP/USDT');
  const limit = { min_invest: '1', max_invest: '90' };
  vi.spyOn(OneClickAPI, 'getPositionLimit').mockReturnValue(of(limit));
  // The key of the cached limit is built from these three values, where a missing leverage counts
  // as 1.
  const { base, quote, leverage = '1' } = order;
  // `openPosition` has cached the real limit.
  queries.drop(positionLimit({ base, quote, leverage }).key);
  // With the average entry price as the latest one, the position has practically no gain or loss,
  // which keeps the payout near the investment.
  const latestPrice = order.active_position_avg_price ?? '0';
  const outcome = await reverseOneClick({ order, latestPrice }, noop);
  // The payout of about 100 would exceed the maximum of 90.
  expect(outcome).toMatchObject({
    status: 'rejected',
    done: 0,
    error: { code: 'TRADE_NOTIONAL_EXCEED_COST' },
  });
});

// The first column only completes the name of the test. `createOrder` fails with the second, and
// the dialog has to contain the third.
test.each([
  ['rejected', { code: 1, message: 'No money' }, 'Your position was not reversed'],
  ['unanswered', { code: -1, isUnknown: true }, 'No answer arrived yet'],
])('reports at once if the order for the reversed position was %s', async (_, error, text) => {
  const order = await openPosition('BTC.PERP/USDT');
  render(
    <>
      <SheetsForTests />
      <OverlayHost />
    </>,
  );
  act(() => openReverseSheet(order));
  // The position is already open here, so the failure meets the order that should open the
  // reversed one.
  vi.spyOn(OneClickAPI, 'createOrder').mockReturnValue(throwError(() => error));
  // The button needs the price.
  await screen.findByText(/≈/);
  await press('Reverse');
  expect((await screen.findByRole('dialog')).textContent).toContain(text);
  // Closes the dialog.
  act(notifyUserChange);
});
