import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, vi } from 'vitest';
import { registerRouter } from '@/base/route/currentPage';
import * as alerts from '@/component/alert/AlertOb';
import { minute } from '@/network/clock/spans';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { notifyUserChange } from '@/network/user/userChange';
import { change, type ChangeTools } from './change';
import { noPrecondition } from './precondition';
import { forgetPendingChanges } from './recovery/lostResponsesForTests';

/** For the response of a request. The change then searches for the result several times: see `afterSearches`. */
export const lostResponse = throwError(() => ({ code: -1, isUnknown: true }));
/** Milliseconds after which the last search for a lost response has started. */
export const afterSearches = 9000;
export const rejection = { code: 7, message: 'no' };
/** Milliseconds after which a sent request can no longer arrive. */
export const afterMaxDelivery = 11 * minute;

// Searches for the result of a request.
export const findNothing = () => of(undefined);
export const notThere = () => of<string | undefined>(undefined);
export const found = () => of('found');
export const unreadable = () => throwError(() => new Error('no list'));

/** Answers all confirmation dialogs of the current test. */
export const answerDialogs = (isConfirmed: boolean) =>
  void vi.spyOn(alerts, 'AlertOb').mockImplementation(() => of(isConfirmed));

/** Call this at the top of a test file: each test starts without pending changes, and with fake timers. */
export const setUpChanges = () => {
  beforeEach(() => {
    vi.useFakeTimers();
    setDependenciesForTests('http://localhost');
    forgetPendingChanges();
  });
  afterEach(() => {
    vi.unstubAllGlobals();
    registerRouter(undefined);
    vi.useRealTimers();
  });
};

/** Clears what the app only keeps in memory. Pending changes stay stored. */
export const simulateRestart = notifyUserChange;

/** Runs a change with the given steps. All calls make the same choice: after an unknown outcome, the next one is a retry. */
export const runSameChange = <Reply>(
  steps: (tools: ChangeTools) => Promise<Reply>,
  reportOutcome = vi.fn(),
) =>
  change({
    lockKey: 'bot/1',
    kind: 'futures.close',
    choice: {},
    precondition: noPrecondition('a test'),
    onOutcome: reportOutcome,
    steps: (_, tools) => steps(tools),
  });
