/*
 * Takes trailing stops through their life in a sandbox: they are set, follow the price, close the
 * position, and are replaced or cancelled. Orders go out through `sendTrailingStop`, and the
 * results are read back from the sandbox or from the live hook that supplies the displayed stop.
 * What the caller passes as the current stop matters throughout, as it decides between creating
 * and replacing, and which precondition applies. The last two tests cover a stop set elsewhere and
 * a response that gets lost.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { OutdatedError } from '@/change/checks';
import * as searches from '@/change/recovery/search';
import { useExitsOfPosition } from '@/futures/orders/liveTriggers';
import { cancelTriggerOrder } from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { syncServerTime } from '@/network/clock/now';
import {
  sandboxWithExitsForTests,
  symbol,
  fetchExits,
  fetchPositions,
  openPosition,
  ignoreOutcome,
  paidFor,
} from './exitsForTests';
import { toTrailingStopInput, type TrailingStopInput } from './trailingStopInput';
import { sendTrailingStop } from './useCreatePositionTrack';

const sandbox = sandboxWithExitsForTests();

// The stops close after a reversal by 1%, or by 700 USDT.
test.each<['BUY' | 'SELL', TrailingStopInput, direction: number]>([
  ['BUY', { callbackType: 'CALLBACK_RATE', callbackValue: '1' }, 1],
  ['SELL', { callbackType: 'CALLBACK_RANGE', callbackValue: '700' }, -1],
])(
  'after %s, a trailing stop of %o follows the price and closes when it turns',
  async (side, form, direction) => {
    const position = await openPosition(side);
    expect(await sendTrailingStop(position, form, undefined, ignoreOutcome)).toMatchObject({
      reply: 'create_track_success',
    });
    // For a long position the factors are 1.05 and then 0.98, for a short one 0.95 and then 1.02:
    // first in its favour, then against it.
    await sandbox.movePrice(1 + 0.05 * direction);
    // Still open here, so the close further down is due to the turn and not to the first move.
    expect(await fetchPositions()).toHaveLength(1);
    await sandbox.movePrice(1 - 0.02 * direction);
    expect(await fetchPositions()).toEqual([]);
    const [paid] = await paidFor(position);
    // A profit shows that the stop moved along with the price. One left at its distance from the
    // opening price would have closed at a loss.
    expect(paid).toBeGreaterThan(0);
  },
);

test('edits and cancels a pending trailing stop, and sends nothing without changes', async () => {
  const position = await openPosition('BUY');
  const { result } = renderHook(() => useExitsOfPosition(position.position_id));
  // An activation price 10 % above the entry keeps the stop waiting, so it can be edited without
  // closing the position.
  const form: TrailingStopInput = {
    callbackType: 'CALLBACK_RATE',
    callbackValue: '1.5',
    toggleActivation: true,
    activationPrice: String(Math.round(Number(position.avgPrice) * 1.1)),
  };
  // Reads `result.current` at the time of the call, so each send refers to the stop that the hook
  // shows by then, as the form would.
  const send = (changed: TrailingStopInput) =>
    sendTrailingStop(position, changed, result.current.trailingStop, ignoreOutcome);
  /** `callback_value` is a fraction, while the form contains a percentage. */
  const expectCallbackValue = (value?: string) => () =>
    expect(result.current.trailingStop?.callback_value).toBe(value);
  await act(() => send(form));
  await waitFor(expectCallbackValue('0.015'));
  // The comparison below depends on this state: `toTrailingStopInput` returns the activation
  // fields just for a waiting stop.
  expect(result.current.trailingStop?.origin_order_state).toBe('WAITING');
  expect(toTrailingStopInput(result.current.trailingStop)).toEqual(form);
  // An empty reply means that nothing was sent.
  expect(await send(form)).toMatchObject({ reply: '' });

  expect(await act(() => send({ ...form, callbackValue: '2' }))).toMatchObject({
    reply: 'edit_track_success',
  });
  await waitFor(expectCallbackValue('0.02'));
  // An edit creates the new stop before it cancels the old one. A single exit shows that the
  // second step has run, too.
  expect(await fetchExits()).toHaveLength(1);
  const { trailingStop } = result.current;
  if (trailingStop) await act(() => cancelTriggerOrder(trailingStop, ignoreOutcome));
  await waitFor(expectCallbackValue());
});

test('sets no second trailing stop after another device has set one', async () => {
  const position = await openPosition('BUY');
  const follow = (callbackValue: string) =>
    // `undefined`: this device displayed no trailing stop.
    sendTrailingStop(position, { callbackType: 'CALLBACK_RATE', callbackValue }, undefined, ignoreOutcome);
  await follow('20');
  // The precondition loads the stops of the position and expects none, as none was displayed. It
  // finds the one of 20 % and rejects the change before anything is sent.
  expect(await follow('10')).toMatchObject({ status: 'rejected', error: expect.any(OutdatedError) });
  expect((await fetchExits()).map(({ callback_value }) => Number(callback_value))).toEqual([0.2]);
});

test('after a lost response, the next tap replaces the old trailing stop without creating another one', async () => {
  syncServerTime(sandbox.clock.now());
  const position = await openPosition('BUY');
  const follow = (callbackValue: string, old?: FutureTriggerOrder) =>
    sendTrailingStop(position, { callbackType: 'CALLBACK_RATE', callbackValue }, old, ignoreOutcome);
  await follow('20');
  // No hook is rendered here, so the old stop is read directly, as the form would have displayed
  // it.
  const [old] = await firstValueFrom(queryPendingTriggers(symbol));
  await sandbox.simulate('faults', {
    path: '/futureApiHostV2/smart_trigger?',
    kind: 'lostResponse',
    times: 1,
  });
  // The search for the new stop times out.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  expect(await follow('10', old)).toMatchObject({ status: 'unknown' });
  // The order did arrive and only its response was lost, so the new stop now stands beside the old
  // one, which was not cancelled.
  expect(await fetchExits()).toHaveLength(2);
  // The old stop still exists, so the precondition holds. `hasSameStop` then finds the 10 % stop
  // of the first attempt, so creation is skipped and just the cancellation of the old one goes
  // out.
  expect(await follow('10', old)).toMatchObject({ reply: 'edit_track_success' });
  expect((await fetchExits()).map(({ callback_value }) => Number(callback_value))).toEqual([0.1]);
});
