/*
 * Runs the bonus hooks and the collecting of a task's bonus with only `Network` mocked, so the
 * real parsing, cache and expiry checks decide the results. A test sets the server's lists before
 * it renders a hook or sends a request. The query cache and the corrected clock are shared by the
 * tests, so they have to be reset.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom, of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { now, syncServerTime } from '@/network/clock/now';
import { hour, minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { useAllBonusList, useBonusesFor } from './bonuses';
import { bonusTaskRegisterAndCollect } from './taskResults';
import { useBonusSection } from './useBonusSection';

beforeEach(() => {
  setDependenciesForTests('http://localhost');
  // All tests read `ownBonuses` under the same key, so a list cached by one could otherwise be
  // served to the next.
  void queries.drop([]);
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** `un_use` is a collected bonus that wasn't used yet. */
const bonus = (bonus_id: string, bonus_amount: string, status = 'un_use', changedFields: object = {}) => ({
  bonus_id,
  bonus_amount,
  status,
  expire_time: now() + hour,
  ...changedFields,
});
/**
 * Answers every GET with both lists, whatever the URL. A list may be `null`, which counts as
 * empty.
 */
const mockBonuses = (future_grid_bonus_list: unknown, futures_lite_bonus_list: unknown) =>
  vi.spyOn(Network, 'get').mockReturnValue(of({ future_grid_bonus_list, futures_lite_bonus_list }));
const idsOf = (bonuses?: { bonus_id: string }[]) => bonuses?.map(({ bonus_id }) => bonus_id);

test('only collected bonuses in USDT that haven’t expired can be used', async () => {
  // Has to precede the calls of `now()` below, so that expiry times and timers use the same clock.
  // `shouldAdvanceTime` keeps that clock running, as `waitFor` polls with timers.
  vi.useFakeTimers({ shouldAdvanceTime: true });
  const soon = { expire_time: now() + minute };
  const past = { expire_time: now() - 1 };
  mockBonuses(null, [
    bonus('a', '20'),
    bonus('b', '20', 'un_collect'),
    bonus('c', '20', 'un_use', past),
    bonus('d', '1.5', 'un_use', soon),
    bonus('e', '20', 'used'),
    bonus('f', '20', 'expired'),
    bonus('g', '20', 'un_use', { bonus_coin: 'BTC' }),
  ]);
  const { result } = renderHook(() => ({
    // `true`: the view is active.
    usable: useBonusesFor('futures_lite', true).bonuses,
    all: useAllBonusList().futures_lite,
    section: useBonusSection(true),
  }));
  await waitFor(() => expect(idsOf(result.current.usable)).toEqual(['a', 'd']));
  // The uncollected "b" and the BTC bonus "g" stay in this list. It drops "e" and "f" for their
  // status, and "c" for its time although its status is `un_use`.
  expect(idsOf(result.current.all)).toEqual(['a', 'b', 'd', 'g']);
  const { bonusData, bonusEmpty } = result.current.section;
  // 20 and 1.5 for the two usable bonuses, and none for grid bots.
  expect([bonusEmpty, bonusData.data.map(({ amount }) => amount)]).toEqual([false, ['21.5', '0']]);
  // The second bonus expires while the page is open.
  act(() => void vi.advanceTimersByTime(minute));
  expect(idsOf(result.current.usable)).toEqual(['a']);
});

test('shows a bonus again when a wrong device clock is corrected', async () => {
  // The device is a day ahead, which the app learns after the page has opened.
  syncServerTime(Date.now());
  // By the device's clock, this bonus expired 23 hours ago. By the corrected one, which is 24
  // hours earlier, it has an hour left.
  mockBonuses([], [bonus('a', '20', 'un_use', { expire_time: now() - 23 * hour })]);
  const { result } = renderHook(() => useBonusesFor('futures_lite', true).bonuses);
  // An empty list, unlike `undefined`, proves that the response has arrived and the bonus was
  // filtered out.
  await waitFor(() => expect(result.current).toEqual([]));
  act(() => syncServerTime(Date.now() - 24 * hour));
  expect(idsOf(result.current)).toEqual(['a']);
  // Undoes the correction, which would otherwise shift `now()` for the following tests.
  act(() => syncServerTime(Date.now()));
});

test.each([
  ['the response is lost', () => ({ isUnknown: true })],
  ['an earlier request has collected it', undefined],
])('finds the bonus of a task if %s', async (_, lostResponse) => {
  // The bonuses differ only in id and task, and the wrong one comes first, so only a match by
  // `task_id` yields "2".
  mockBonuses(
    [bonus('1', '5', 'un_use', { task_id: 'other' }), bonus('2', '5', 'un_use', { task_id: 'mine' })],
    [],
  );
  const rejectedResponse = { failed_info: { collect_fail_reason: 'exist_not_used_bonus' } };
  // `throwError` calls `lostResponse` to create the error, which leads to the search through
  // `catchError`. The rejection arrives as a normal response and leads there by its reason.
  vi.spyOn(Network, 'post').mockReturnValue(lostResponse ? throwError(lostResponse) : of(rejectedResponse));
  await act(async () => {
    const result = await firstValueFrom(bonusTaskRegisterAndCollect('mine'));
    expect(result).toEqual({ state: 'success', bonus_id: '2' });
  });
  // The bonus of another task doesn't count: the user sees the error of the request.
  await expect(
    firstValueFrom(bonusTaskRegisterAndCollect('third')).catch((error: unknown) => error),
  ).resolves.toMatchObject(lostResponse ? lostResponse() : { state: 'failed', btnType: 'bonusDetail' });
});
