import { defer, of, switchMap, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { notifyUserChange } from '@/network/user/userChange';
import { forgetPendingChanges } from './lostResponsesForTests';
import { sendAndCompareValue } from './sendAndCompareValue';

const asked = vi.hoisted<string[]>(() => []);
vi.mock('@/component/alert/AlertOb', () => ({
  AlertOb: ({ title }: { title: string }) =>
    defer(() => {
      asked.push(title);
      // The user declines each question.
      return of(false);
    }),
}));

beforeEach(() => {
  vi.useFakeTimers();
  setDependenciesForTests('http://localhost');
  forgetPendingChanges();
});
afterEach(() => void vi.useRealTimers());

// The sum is 100 + 20, and 50 more if the first request has arrived.
test.each([
  ['has arrived', true, 170],
  ['has not arrived', false, 120],
])(
  'asks before repeating an addition if the value was changed since, also after a restart (the first addition %s)',
  async (_, hasArrived, sum) => {
    asked.length = 0;
    let balance = 100;
    const lost = throwError(() => ({ code: -1, isUnknown: true }));
    /** `isLost`: the response is lost, and the balance can't be read, neither before nor after the request. */
    const add = (amount: number, isLost = false) =>
      change({
        lockKey: 'position/1',
        kind: 'futures.margin',
        choice: amount,
        precondition: noPrecondition('a test'),
        onOutcome: vi.fn(),
        steps: (_choice, tools) =>
          sendAndCompareValue(tools, {
            lockKey: 'position/1',
            read: () => (isLost ? lost : of(balance)),
            figureOf: (now) => new SafeDecimal(now),
            displayedValue: new SafeDecimal(balance),
            request: () =>
              defer(() => {
                if (!isLost || hasArrived) balance += amount;
                return of(undefined);
              }).pipe(switchMap(() => (isLost ? lost : of('added')))),
          }),
      });
    const first = add(50, true);
    await vi.advanceTimersByTimeAsync(30_000);
    expect((await first).status).toBe('unknown');
    // Changes the value between the lost request and its repetition.
    expect((await add(20)).status).toBe('accepted');
    // Discards the state in memory, like a restart of the app.
    notifyUserChange();
    // The changed value doesn't prove whether the first request has arrived, so the user decides.
    expect((await add(50)).status).toBe('stopped');
    expect([asked, balance]).toEqual([[$st('change_undecided_title')], sum]);
  },
);
