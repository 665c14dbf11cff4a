/*
 * Checks how the final result of a transfer is found once the server has accepted it. The stubbed
 * sending request answers with transfer id 7, and the stubbed record queries answer from the table
 * of cases, while `transferAssetWithCheck` itself runs for real. The clock is fake, so waiting
 * between queries takes no real time.
 */
import { firstValueFrom, of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import * as records from '@/bot/detail/records/recordRequests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import * as fundRequests from './fundRequests';
import { BotTransferUtils } from './transferAssets';

beforeEach(() => {
  vi.useFakeTimers();
  // No server listens at this address.
  setDependenciesForTests('http://127.0.0.1:9');
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const request = { type: 'margin', direction: 'in', amount: '5', coin: 'USDT' } as const;
const record = { transfer_id: '7', status: 'success' };

// Transfers of copy bots can be recorded by either service, so both are queried.
test.each([
  ['the newer service', [record], throwError(() => ({ code: 404 }))],
  ['the older service', [{ ...record, status: 'pending' }], of([record])],
])('reads the result of a transfer to a copy bot from %s', async (_, newer, older) => {
  vi.spyOn(fundRequests, 'transferProfit').mockReturnValue(of({ transfer_id: '7' }) as never);
  vi.spyOn(records, 'queryTransferRecord').mockReturnValue(of(newer));
  vi.spyOn(records, 'queryTransferRecordFromOlderService').mockReturnValue(older);
  // The clock is never advanced here, so the result must come without a timed retry. A 404 from
  // one service must not fail the transfer, and `success` must win over the other's `pending`.
  const transferResult = firstValueFrom(BotTransferUtils.transferAssetWithCheck('copy_bot', '1', request));
  expect(await transferResult).toEqual(record);
});

// An error with `isUnknown` isn't reported as a rejection, after which the user could transfer the amount twice.
test.each([
  ['has a late record', [of([]), of([{ ...record, status: 'pending' }]), of([record])], record],
  ['never gets a record', [of([])], { isUnknown: true }],
  ['has no readable record', [throwError(() => ({ code: 403 }))], { isUnknown: true }],
])('does not report an accepted transfer as rejected if it %s', async (_, responses, expected) => {
  vi.spyOn(fundRequests, 'transferProfit').mockReturnValue(of({ transfer_id: '7' }) as never);
  const queryRecord = vi.spyOn(records, 'queryTransferRecord');
  for (const response of responses) queryRecord.mockReturnValueOnce(response as never);
  // Once the queued answers are used up, the last one repeats, so the late record is read as none,
  // `pending`, `success`, `success` and so on.
  queryRecord.mockReturnValue(responses.at(-1) as never);
  // Attached before the clock moves, so that a rejection during the retries is handled and becomes
  // a value to compare.
  const transferResult = firstValueFrom(
    BotTransferUtils.transferAssetWithCheck('grid_v5', '1', request),
  ).catch((error: unknown) => error);
  // Longer than all retries together.
  await vi.advanceTimersByTimeAsync(200_000);
  expect(await transferResult).toMatchObject(expected);
});
