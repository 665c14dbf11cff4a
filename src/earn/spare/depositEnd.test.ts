import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queryFMArbitrageRecordObservable } from './requests';

const statuses = vi.hoisted((): (string | undefined)[] => []);
vi.mock('./coinDeposits', async (load) => ({
  ...(await load<object>()),
  queryFMCoinInvest: () => {
    const status = statuses.shift();
    return status ? of({ status }) : throwError(() => new Error('lost'));
  },
}));

beforeEach(() => {
  setDependenciesForTests('http://localhost');
  vi.useFakeTimers();
});
afterEach(() => vi.useRealTimers());

// Sends up to four queries within 6 seconds, until the status is final. Responses that are `undefined` or missing here are lost.
test.each([
  [['PENDING', 'SUCCESS'], { status: 'SUCCESS' }],
  [['PENDING', undefined, 'FAILED'], { status: 'FAILED' }],
  [['PENDING', 'PENDING', 'PENDING', 'PENDING'], { status: 'PENDING' }],
  [[], 'lost'],
])('after the responses %j, returns %j', (responses, expected) => {
  statuses.splice(0, Infinity, ...responses);
  const onResult = vi.fn();
  // `true` queries an investment, `false` a redemption.
  queryFMArbitrageRecordObservable('7', true).subscribe({
    next: onResult,
    error: ({ message }: Error) => onResult(message),
  });
  vi.advanceTimersByTime(6000);
  expect(onResult).toHaveBeenCalledExactlyOnceWith(expected);
});
