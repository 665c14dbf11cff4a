/*
 * Runs `change` with small made-up steps and checks the outcome it returns, along with the
 * requests, toasts and questions it causes on the way. Subjects play the server, so a test decides
 * when a response arrives, and timers are advanced by hand instead of waiting. The cases go from
 * repeated taps and the ways a change can end to slow responses and a user who leaves the page.
 */
import { defer, EMPTY, NEVER, of, Subject, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { registerRouter } from '@/base/route/currentPage';
import * as toasts from '@/component/toast/toasts';
import { isBusy } from './busy';
import { change, type ChangeTools, VerifiedRequest } from './change';
import { findNothing, rejection, runSameChange, setUpChanges } from './changesForTests';
import { noPrecondition } from './precondition';

setUpChanges();

test('ignores a second tap during a change, and accepts taps again afterwards', async () => {
  const answer = new Subject<string>();
  const request = vi.fn(() => answer);
  // Not awaited, so that this change still holds its lock key when the next one starts.
  const first = runSameChange(({ send }) => send(request, findNothing));
  // `done` is the number of requests that succeeded.
  expect(await runSameChange(({ send }) => send(request, findNothing))).toEqual({
    status: 'stopped',
    done: 0,
  });
  // Lets the change get as far as its request. A Subject doesn't replay, so an answer emitted
  // before anyone subscribes would be lost.
  await vi.advanceTimersByTimeAsync(0);
  answer.next('closed');
  expect(await first).toEqual({ status: 'accepted', reply: 'closed' });
  expect(request).toHaveBeenCalledTimes(1);
  expect(isBusy('bot/1')).toBe(false);
});

// Each row has a title, the steps to run and the whole outcome: an unexpected extra such as
// `isEarlier: true` fails it, too.
test.each<[string, (tools: ChangeTools) => Promise<unknown>, object]>([
  ['stops if the user declines', ({ askUser }) => askUser(of(false)), { status: 'stopped', done: 0 }],
  ['stops if the user closes the question', ({ askUser }) => askUser(EMPTY), { status: 'stopped', done: 0 }],
  [
    'stops if the user leaves the verification of a request',
    ({ send }) => send(() => EMPTY, findNothing),
    { status: 'stopped', done: 0 },
  ],
  [
    'ends with the error of a rejected request',
    ({ send }) => send(() => throwError(() => rejection), findNothing),
    { status: 'rejected', error: rejection, done: 0 },
  ],
  [
    'counts the accepted requests before a rejected one',
    async ({ send }) => {
      // This request succeeds and raises `done` to 1; the rejected one after it adds nothing.
      await send(() => of(1), findNothing);
      return send(() => throwError(() => rejection), findNothing);
    },
    { status: 'rejected', error: rejection, done: 1 },
  ],
  [
    'repeats a rejected request with the answer of the user',
    ({ send }) =>
      send((_, answer) => (answer ? of(answer) : throwError(() => rejection)), findNothing, {
        // The first attempt has no answer and fails. This supplies 'code', which the second
        // attempt receives as its argument and returns as the reply.
        answerTo: () => of('code'),
      }),
    { status: 'accepted', reply: 'code' },
  ],
])('%s', async (_, steps, expected) => {
  expect(await runSameChange(steps)).toEqual(expected);
});

test('steps get the choice as it was at the tap', async () => {
  const choice = { amount: '1', to: { address: 'a' } };
  const outcome = change({
    lockKey: 'withdrawal',
    kind: 'wallet.withdraw',
    choice,
    precondition: noPrecondition('a test'),
    onOutcome: () => {},
    steps: async (frozen) => {
      // Alters the caller's nested object while the steps run. A shallow copy would share `to` and
      // return 'b'.
      choice.to.address = 'b';
      return frozen.to.address;
    },
  });
  expect(await outcome).toEqual({ status: 'accepted', reply: 'a' });
});

test('shows a toast while a response is slow, and hides it once it arrives', async () => {
  const hideToast = vi.fn();
  const showToast = vi.spyOn(toasts, 'showToast').mockReturnValue(hideToast);
  const answer = new Subject<string>();
  const outcome = runSameChange(({ send }) => send(() => answer, findNothing));
  await vi.advanceTimersByTimeAsync(3000);
  expect(showToast).not.toHaveBeenCalled();
  // 33 seconds have passed by now, and the toast has appeared once, not repeatedly.
  await vi.advanceTimersByTimeAsync(30_000);
  expect(showToast).toHaveBeenCalledTimes(1);
  expect(hideToast).not.toHaveBeenCalled();
  answer.next('closed');
  await outcome;
  expect(hideToast).toHaveBeenCalled();
});

test("shows no such toast during the verification, while the exchange waits for the user's captcha", async () => {
  const showToast = vi.spyOn(toasts, 'showToast').mockReturnValue(vi.fn());
  // Spying on the same function again can return the existing spy, with calls counted in the test
  // before.
  showToast.mockClear();
  const [verification, answer] = [new Subject<VerifiedRequest<string>>(), new Subject<string>()];
  const outcome = runSameChange(({ send }) =>
    send<string>(() => verification, findNothing, { startsWithVerification: true }),
  );
  await vi.advanceTimersByTimeAsync(30_000);
  expect(showToast).not.toHaveBeenCalled();
  // Ends the verification and hands over the actual request. Only the wait from here on may bring
  // up the toast.
  verification.next(new VerifiedRequest(() => answer));
  await vi.advanceTimersByTimeAsync(30_000);
  expect(showToast).toHaveBeenCalledTimes(1);
  answer.next('closed');
  await outcome;
});

// Navigation states: pages on top of each other, and a page with tabs.
const stack = (...keys: string[]) => ({ type: 'stack', routes: keys.map((key) => ({ key })) });
const tabs = (index: number, ...routes: object[]) => ({
  type: 'stack',
  routes: [{ key: 'main', state: { type: 'tab', index, routes } }],
});
const [spot, home] = [{ key: 'spot' }, { key: 'home' }];

// After a tab switch the old page is still among the routes and only `index` differs; after going
// back its route is gone.
test.each([
  ['after a switch to another tab', tabs(0, spot, home), tabs(1, spot, home), 'spot', 'home'],
  ['after going back', stack('home', 'spot'), stack('home'), 'spot', 'home'],
])('asks and sends nothing %s', async (_, before, after, page, other) => {
  let [state, key] = [before, page];
  const listeners = new Set<() => void>();
  // Updates the state before calling the listeners, so that one which asks the router at once sees
  // the new page.
  const move = () => {
    [state, key] = [after, other];
    for (const listener of listeners) listener();
  };
  registerRouter({
    isReady: () => true,
    getCurrentRoute: () => ({ key }),
    getRootState: () => state,
    addListener: (_event, listener) => {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
  });
  const left = { status: 'stopped', done: 0, isLeft: true };
  const question = vi.fn(() => of(true));
  // The user leaves while the change is still waiting.
  const late = runSameChange(({ askUser }) => askUser(NEVER));
  // The question never gets an answer, so only leaving can end this change. It has to be waiting
  // before the move.
  await vi.advanceTimersByTimeAsync(0);
  move();
  expect(await late).toEqual(left);
  // Returns to the first page, as `change` notes the current page when it starts.
  [state, key] = [before, page];
  const next = runSameChange(async ({ askUser, send }) => {
    await send(() => of('checked'), findNothing);
    move();
    // `defer` calls `question` only on subscription, so an uncalled mock shows that the question
    // never opened.
    return askUser(defer(question));
  });
  expect(await next).toEqual({ ...left, done: 1 });
  expect(question).not.toHaveBeenCalled();
});
