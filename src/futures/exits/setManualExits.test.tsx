/*
 * Runs the setting of manual exits from end to end against a simulated exchange: a test opens a
 * position or places orders, sets exits with `setManualExits`, and then reads the exchange's own
 * list of exits to see what really exists there. Outcomes and notices are compared with that list,
 * since a request can fail, or succeed without its response arriving. Tests of notices render
 * `OverlayHost` first, as the notice is looked up on the screen. The last tests repeat a request
 * whose response was lost, and check that exactly one stop-loss exists at the end.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import * as searches from '@/change/recovery/search';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { cancelTriggerOrder } from '@/futures/orders/triggerChanges';
import { syncServerTime } from '@/network/clock/now';
import { minute } from '@/network/clock/spans';
import { notifyUserChange } from '@/network/user/userChange';
import type { Exit, ExitMode } from './exit';
import {
  sandboxWithExitsForTests,
  symbol,
  fetchExits,
  fetchPositions,
  placeOrder,
  openPosition,
  ignoreOutcome,
  paidFor,
  targetOf,
  exitAt,
  entryOf,
} from './exitsForTests';
import { returnAtPrice } from './returnAtPrice';
import { setManualExits } from './setManualExits';

/**
 * Shared by all tests. Checks such as `toHaveLength(1)` count every exit that `fetchExits`
 * returns, so each test relies on starting without exits of an earlier one.
 */
const sandbox = sandboxWithExitsForTests();

// `factor` is the final price relative to the opening price. With 1.03, the price first goes to 2
// - 1.03 = 0.97 times the opening price, and then by 1.03 / 0.97 to 1.03 times.
test.each<['BUY' | 'SELL', ExitMode, factor: number]>([
  ['BUY', 'tp', 1.03],
  ['BUY', 'sl', 0.97],
  ['SELL', 'tp', 0.97],
  ['SELL', 'sl', 1.03],
])('after %s, the %s triggers at its price, with the estimated profit', async (side, mode, factor) => {
  const position = await openPosition(side);
  const [outcome] = await setManualExits(targetOf(position), [exitAt(position, mode, 2)]);
  expect(outcome).toMatchObject({ status: 'accepted' });
  // Moves the price in the opposite direction first, which must not trigger the exit.
  await sandbox.movePrice(2 - factor);
  expect(await fetchPositions()).toHaveLength(1);

  // Now `factor` times the opening price.
  await sandbox.movePrice(factor / (2 - factor));
  expect(await fetchPositions()).toEqual([]);
  const [paid, price] = await paidFor(position);
  // `returnAtPrice` gives a fraction of the margin, which equals this order value at a leverage of
  // 1. The sign of the quantity is dropped, because the estimate already accounts for the
  // direction.
  const value = Math.abs(Number(position.positionQuantity)) * Number(position.avgPrice);
  const estimate = returnAtPrice({ ...entryOf(position), fee: '0.0005' }, String(price)).times(value);
  // The estimate calculates the closing fee from the opening price.
  expect(Math.abs(estimate.toNumber() - paid)).toBeLessThan(0.05);
});

// `how` overrides fields of an otherwise equal take-profit. With neither a limit nor a quantity,
// the exit closes everything; a quantity alone makes it a market order for that amount.
test.each<[Partial<Exit>, sent: object]>([
  [{}, { type: 'close' }],
  [{ limit: '90000' }, { type: 'limit', price: '90000' }],
  [{ quantity: '0.001' }, { type: 'market_qty', amount: '0.001' }],
])('sends an exit with %o as %o', async (how, sent) => {
  const position = await openPosition('BUY');
  await setManualExits(targetOf(position), [{ ...exitAt(position, 'tp', 2), ...how }]);
  expect(await fetchExits()).toMatchObject([sent]);
});

// A trigger price of 0 makes the exchange reject only the stop-loss, as each exit is a request of
// its own. "Partly set" is tracked per mode, so the accepted take-profit doesn't change the text
// for the stop-loss.
test('keeps the take-profit if the stop-loss is rejected, and shows a notice until the user closes it', async () => {
  const position = await openPosition('BUY');
  render(<OverlayHost />);
  await act(() =>
    setManualExits(targetOf(position), [
      exitAt(position, 'tp', 2),
      { ...exitAt(position, 'sl', 2), value: '0' },
    ]),
  );
  const { textContent } = await screen.findByRole('dialog');
  expect(textContent).toContain('Your stop-loss was not set: invalid trigger price');
  expect(await fetchExits()).toMatchObject([{ trigger_type: 'GREATER_EQUAL' }]);
});

test('reports a stop-loss that is only set for one of several parts', async () => {
  const position = await openPosition('BUY');
  render(<OverlayHost />);
  // Both parts have the same mode and position, and therefore the same lock key, so
  // `changeInOrder` sends the second after the first has ended.
  const part = { ...exitAt(position, 'sl', 2), quantity: '0.001' };
  await act(() => setManualExits(targetOf(position), [part, { ...part, value: '0' }]));
  const { textContent } = await screen.findByRole('dialog');
  expect(textContent).toContain('Only a part of your stop-loss was set: invalid trigger price');
  expect(await fetchExits()).toHaveLength(1);
});

test('reports that only a part of the stop-loss is set if it is rejected for one of several orders', async () => {
  const orders = await Promise.all(
    [40000, 41000].map((price) => placeOrder('BUY', { type: 'LIMIT', price: String(price), amount: '0.01' })),
  );
  const targets = orders.map(({ id: orderId }) => ({ symbol, positionSide: 'LONG' as const, orderId }));
  render(<OverlayHost />);
  // Fails just one of the two requests. It doesn't matter which one: the report is made after both
  // have ended, when the accepted one has already added `sl` to the modes that are set.
  await sandbox.simulate('faults', { path: '/futureApiHostV2/smart_trigger?', kind: 'errorCode', times: 1 });
  await act(() => setManualExits(targets, [{ mode: 'sl', by: 'price', value: '30000' }]));
  expect((await screen.findByRole('dialog')).textContent).toContain('Only a part of your stop-loss was set');
  expect(await fetchExits()).toHaveLength(1);
});

test('does not send a stop-loss without an order, as it would close any position of the pair', async () => {
  await openPosition('BUY');
  // With neither an order nor a position id, `targetIdOf` finds nothing, and the step throws
  // before it sends anything. The empty list of exits below confirms that.
  const target = { symbol, positionSide: 'LONG', orderId: undefined } as const;
  const outcomes = await setManualExits(target, [{ mode: 'sl', by: 'price', value: '40000' }], ignoreOutcome);
  expect(outcomes).toMatchObject([{ status: 'rejected', error: { code: 'NO_ORDER' } }]);
  expect(await fetchExits()).toEqual([]);
});

test('shows a notice that a stop-loss may be missing after a server error', async () => {
  const position = await openPosition('BUY');
  render(<OverlayHost />);
  // A server error leaves open whether the exit was created, so the app searches for it. Without a
  // result, the outcome is `unknown` rather than `rejected`, which has a different text.
  await sandbox.simulate('faults', {
    path: '/futureApiHostV2/smart_trigger?',
    kind: 'serverError',
    times: 1,
  });
  // The search for the stop-loss times out.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  await act(() => setManualExits(targetOf(position), [exitAt(position, 'sl', 2)]));
  const { textContent } = await screen.findByRole('dialog');
  expect(textContent).toContain('your stop-loss may not be set');
});

test('retrying a missing stop-loss adds no second one after another device has set it', async () => {
  // A retry looks for exits set since the first attempt, whose start is taken from the app's
  // clock. That clock must therefore agree with the sandbox's.
  syncServerTime(sandbox.clock.now());
  const position = await openPosition('BUY');
  render(<OverlayHost />);
  await sandbox.simulate('faults', { path: '/futureApiHostV2/smart_trigger?', kind: 'errorCode', times: 1 });
  const stop = exitAt(position, 'sl', 2);
  await act(() => setManualExits(targetOf(position), [stop]));
  const retry = async (reason: string) => {
    await waitFor(() => expect(screen.getByRole('dialog').textContent).toContain(reason));
    await userEvent.click(screen.getByRole('button', { name: 'Try again' }));
  };

  // Another device sets a stop-loss, at another price.
  await setManualExits(targetOf(position), [exitAt(position, 'sl', 3)], ignoreOutcome);
  // This click starts a second attempt, which checks for other stop-losses before sending. The one
  // from the other device isn't among the ids of these attempts, so it counts as foreign, although
  // its price differs: only the mode is compared.
  await retry('Your stop-loss was not set');
  await waitFor(() =>
    expect(screen.getByRole('dialog').textContent).toContain(
      'Your stop-loss was not changed: Something changed',
    ),
  );
  expect(await fetchExits()).toHaveLength(1);
  // An exit that was set elsewhere no longer counts as missing, so the new notice gets no retry
  // callback. It replaces the first notice, as both have the same key.
  expect(screen.queryByRole('button', { name: 'Try again' })).toBeNull();
});

test('does not create a stop-loss twice after a lost response', async () => {
  syncServerTime(sandbox.clock.now());
  const position = await openPosition('BUY');
  await sandbox.simulate('faults', {
    path: '/futureApiHostV2/smart_trigger',
    kind: 'lostResponse',
    times: 1,
  });
  // The exchange has created the stop-loss, and only the response is lost. The outcome must still
  // be `accepted`, with the id of that stop-loss, and without a second request that creates
  // another.
  const [outcome] = await setManualExits(targetOf(position), [exitAt(position, 'sl', 20)]);
  const triggers = await fetchExits();
  expect(triggers).toHaveLength(1);
  // The reply has no other ids, such as the position's: they don't belong to this request.
  expect(outcome).toEqual({ status: 'accepted', reply: { trigger_id: triggers[0]?.trigger_id } });
});

/** Sets a stop-loss whose response is lost, and restarts the app before the outcome is known. */
const loseStop = async () => {
  const time = sandbox.clock.now();
  syncServerTime(time);
  const position = await openPosition('BUY');
  const set = () => setManualExits(targetOf(position), [exitAt(position, 'sl', 20)]);
  await sandbox.simulate('faults', {
    path: '/futureApiHostV2/smart_trigger?',
    kind: 'lostResponse',
    times: 1,
  });
  // Not awaited yet, as the search has to be interrupted while it is running. The next line waits
  // until the exchange has the stop-loss, so that the interruption can't come before it exists.
  const unanswered = set();
  await waitFor(async () => expect(await fetchExits()).toHaveLength(1));
  // Ends the search for the lost request, as a restart does.
  notifyUserChange();
  await unanswered;
  return { time, position, set };
};

test('finds a stop-loss after a lost response and a restart instead of sending it again', async () => {
  // Servers ignore client ids now, so the stop-loss must be found by its values.
  await sandbox.simulate('own-ids', { areKnown: false });
  // `set` starts with empty progress and without a `step`, so `setManualExits` itself knows
  // nothing of the first attempt and skips nothing. The earlier request has to be recognized by
  // `change`.
  const { time, set } = await loseStop();
  // The user tries again a minute later.
  syncServerTime(time + minute);
  // `isEarlier`: the first request has set it, and nothing was sent now.
  expect(await set()).toMatchObject([{ status: 'accepted', isEarlier: true }]);
  expect(await fetchExits()).toHaveLength(1);
});

test('sets a stop-loss again that was cancelled after a lost response', async () => {
  // Here the lost request did succeed, but its stop-loss is cancelled before the repetition.
  // Taking the earlier request as the result would leave the position without a stop-loss.
  const { position, set } = await loseStop();
  const [stop] = await fetchExits();
  const named = { trigger_id: String(stop?.trigger_id), symbol: position.symbol };
  expect(await cancelTriggerOrder(named, () => {})).toMatchObject({ status: 'accepted' });
  const [repeated] = await set();
  expect(repeated).toMatchObject({ status: 'accepted' });
  // Without `isEarlier`, the acceptance belongs to a request that was sent now, not to the one
  // whose stop-loss is gone.
  expect(repeated).not.toHaveProperty('isEarlier');
  expect(await fetchExits()).toHaveLength(1);
});
