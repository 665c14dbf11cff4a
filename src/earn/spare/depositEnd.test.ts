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

test.each([
  [['PENDING', 'SUCCESS'], { status: 'SUCCESS' }],
  [['PENDING', undefined, 'FAILED'], { status: 'FAILED' }],
  [['PENDING', 'PENDING', 'PENDING', 'PENDING'], { status: 'PENDING' }],
  [[], 'lost'],
])('answers %j end as %j', (answers, end) => {
  statuses.splice(0, Infinity, ...answers);
  const told = vi.fn();
  queryFMArbitrageRecordObservable('7', true).subscribe({
    next: told,
    error: ({ message }: Error) => told(message),
  });
  vi.advanceTimersByTime(6000);
  expect(told).toHaveBeenCalledExactlyOnceWith(end);
});
