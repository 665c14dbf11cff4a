/*
 * Checks how the deposit list is loaded, merged and sorted, and how payments by the exchange are
 * converted. The first test replaces `Network.get` and drives one mounted hook through three
 * loads, each building on the records cached by the one before, so their order matters. The second
 * calls `toGrantRecord` directly.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { week } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { useAllDWCoinsHistories } from './records';
import { toGrantRecord } from './useGrantHistories';

// The hook enables its query only while the page is focused, so without this nothing would load.
vi.mock(import('@/base/activity/usePageActive'), () => ({
  usePageFocused: () => true,
  usePageActive: () => true,
}));
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

test('requests only records that can have changed, and keeps the list after an error', async () => {
  const start = Date.UTC(2026, 0, 1);
  // The id is also the record's time in weeks after `start`, so 1.5 falls between records 1 and 2.
  const record = (id: number, status: string) => ({
    id,
    type: 'deposit',
    timestamp: start + id * week,
    status,
  });
  const get = vi
    .spyOn(Network, 'get')
    .mockReturnValue(
      of({ transactions: [record(1, 'CONFIRMED'), record(2, 'NOTIFIED'), record(3, 'CONFIRMED')] }),
    );
  const { result } = renderHook(() => useAllDWCoinsHistories('deposit'));
  const expectRecords = (text: string, error: unknown = null) =>
    waitFor(() => {
      expect(result.current.records?.map(({ id, status }) => `${id} ${status}`).join(', ')).toBe(text);
      expect(result.current.error).toEqual(error);
    });
  // The server's "NOTIFIED" means that the chain is still confirming the deposit, its "CONFIRMED" that it is complete.
  await expectRecords('3 complete, 2 confirmed, 1 complete');

  // A late record, with an earlier time than known ones.
  const delayedRecord = record(1.5, 'CONFIRMED');
  // The late record comes last in the response, so the expected order holds only if the merged
  // list is sorted by time.
  get.mockReturnValue(
    of({ transactions: [3, 2, 1].map((id) => record(id, 'CONFIRMED')).concat(delayedRecord) }),
  );
  // This shorter key also reaches the hook's query, whose key ends with "deposit".
  await act(() => queries.refresh(['wallet', 'records']));
  await expectRecords('3 complete, 2 complete, 1.5 complete, 1 complete');
  // The oldest record that could still change is of week 2, and late records can be a week older.
  expect(get.mock.lastCall?.[0].data).toMatchObject({ start_time: start + week });

  get.mockReturnValue(throwError(() => ({ code: 5 })));
  await act(() => queries.refresh(['wallet', 'records']));
  await expectRecords('3 complete, 2 complete, 1.5 complete, 1 complete', { code: 5 });
});

// Amounts become plain decimals without exponent or trailing zeros, and a status missing from the
// map counts as reviewing.
test.each([
  [{ amount: 1e-7, status: 'COMPLETED' }, '0.0000001 complete'],
  [{ amount: '1.500', status: 'REJECTED' }, '1.5 failed'],
  [{ amount: '2', status: 'a new one' }, '2 reviewing'],
])('converts a payment by the exchange into a deposit: %o', (payment, expected) => {
  const { amount, status } = toGrantRecord({ coin: 'USDT', create_time: 1, ...payment });
  expect(`${amount} ${status}`).toBe(expected);
});
