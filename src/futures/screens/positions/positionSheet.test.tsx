/*
 * Checks when a position's sheet keeps its form and when it shows the closed notice instead. The
 * first test drives `WhilePositionOpen` directly through its lock. The later ones that open a real
 * sheet control the position through the mocked `usePosition`, and have to discard the sheet at
 * the end.
 */
import { act, render, screen } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { createLiveValue } from '@/base/store/liveValue';
import { setBusy } from '@/change/busy';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetHost } from '@/component/sheet/SheetHost';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { usePosition } from '@/futures/account/futuresAccount';
import * as requests from '@/futures/requests';
import { hour } from '@/network/clock/spans';
import { openPositionSheet, PositionClosedNotice, WhilePositionOpen } from './positionSheet';

// The other exports stay real. Until a test sets an implementation, `usePosition` returns
// undefined, which the sheet takes for a closed position.
vi.mock('@/futures/account/futuresAccount', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  usePosition: vi.fn(),
}));

test('keeps the form while its own request is pending, and reports a position closed otherwise', () => {
  const sheet = (position?: string) => (
    <WhilePositionOpen
      position={position}
      lockKey="position/1"
      closedNotice={<PositionClosedNotice onDone={() => undefined} />}
      onDone={() => undefined}
    >
      {(held) => held}
    </WhilePositionOpen>
  );
  const { rerender } = render(sheet('0.05 BTC'));
  // Has to be set before the position disappears: the lock is what tells the form's own request
  // from a closing elsewhere.
  act(() => setBusy('position/1', true));
  // The account update arrives before the response.
  rerender(sheet());
  expect(screen.getByText('0.05 BTC')).toBeTruthy();
  // The request was rejected, as a stop-loss had closed the position first.
  act(() => setBusy('position/1', false));
  // Once the lock is released without `onDone` having been called, nothing holds the last position
  // any more.
  expect(screen.queryByText('0.05 BTC')).toBeNull();
  expect(screen.getByText('Position closed')).toBeTruthy();
});

test('closes the form of a position that another device has reversed', async () => {
  const position = { position_id: '3', symbol: 'BTC.PERP/USDT', positionQuantity: '0.05' };
  const held = createLiveValue(position);
  vi.mocked(usePosition).mockImplementation(() => held.use() as FuturesPosition);
  // Runs even if the test fails, so that later tests find no position again.
  onTestFinished(() => void vi.mocked(usePosition).mockReset());
  render(<SheetHost />);
  act(() => openPositionSheet(position, (props) => props.position.positionQuantity));
  await screen.findByText('0.05');
  // A smaller quantity with the same sign is still the same position, so the form stays and gets
  // the new value.
  act(() => held.set({ ...position, positionQuantity: '0.02' }));
  await screen.findByText('0.02');
  // The sheet multiplies the initial and the latest quantity: 0.05 × -0.02 is below 0, which means
  // reversed although the id is unchanged.
  act(() => held.set({ ...position, positionQuantity: '-0.02' }));
  expect(await screen.findByText('Position closed')).toBeTruthy();
  act(discardSheets);
});

// Undefined means that the reason isn't known, so the notice must not mention a liquidation.
test.each([
  [true, true],
  [undefined, false],
])('for a closed position, shows whether it was liquidated (%s)', (wasLiquidated, isShown) => {
  render(<PositionClosedNotice wasLiquidated={wasLiquidated} onDone={() => undefined} />);
  expect(screen.queryByText('It was liquidated.') !== null).toBe(isShown);
});

test('does not search the whole history for a closed position without a record', async () => {
  // A search that starts more than an hour ago gets endless pages, none of them with this position.
  const older = { positions: [{ position_id: '1', symbol: 'BTC.PERP/USDT' }], next_page_cursor: 'next' };
  // The sheet searches from a minute before it opened, which gets the empty last page here. A
  // start more than an hour back would get `older`, whose cursor always leads to another page.
  const queryFutures = vi
    .spyOn(requests, 'queryFutures')
    .mockImplementation((_, { start_time } = {}) =>
      of(Number(start_time) < Date.now() - hour ? older : { positions: [], next_page_cursor: '' }),
    );
  render(<SheetHost />);
  act(() => openPositionSheet({ position_id: '2', symbol: 'BTC.PERP/USDT' }, () => null));
  await screen.findByText('Position closed');
  // Further pages would be requested within this time.
  await act(() => new Promise((resolve) => setTimeout(resolve, 100)));
  // The mock answers every path, so only requests for the history are counted.
  expect(queryFutures.mock.calls.filter(([path]) => path === '/positions/history')).toHaveLength(1);
  act(discardSheets);
  vi.restoreAllMocks();
});
