import { type Observable, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { change } from './change';
import {
  afterMaxDelivery,
  afterSearches,
  answerDialogs,
  found,
  lostResponse,
  notThere,
  runSameChange,
  setUpChanges,
  unreadable,
} from './changesForTests';
import { noPrecondition } from './precondition';
import type { ChangeVariant } from './recovery/changeKinds';
import { pendingChangeStore } from './recovery/pendingChangeStore';

// The user repeats a change whose response was lost, but has made another one in between.

setUpChanges();

test.each([
  ['is repeated if the user confirms', true, { status: 'accepted', reply: 'done' }],
  ['is not repeated if the user declines', false, { status: 'stopped', done: 0 }],
])(
  'a change that succeeded without a response, and was followed by another one, %s',
  async (_, isConfirmed, expected) => {
    answerDialogs(isConfirmed);
    const ids = new Set<string>();
    let look = notThere;
    const set = (what: ChangeVariant, range: string, reply: Observable<string>) =>
      change({
        lockKey: 'bot/1',
        kind: what,
        choice: range,
        precondition: noPrecondition('a test'),
        onOutcome: vi.fn(),
        steps: (_choice, { send }) =>
          send(
            (id) => {
              ids.add(id);
              return reply;
            },
            () => look(),
          ),
      });
    const first = set('bot.change/adjust', '1-2', lostResponse);
    await vi.advanceTimersByTimeAsync(afterSearches);
    await first;
    await set('bot.change/stop', '3', of('done'));
    look = found;
    expect(await set('bot.change/adjust', '1-2', of('done'))).toEqual(expected);
    // The first change, the other one, and the repetition as a new request.
    expect(ids.size).toBe(isConfirmed ? 3 : 2);
    // A confirmed repetition also removes the earlier request from the pending ones.
    expect(pendingChangeStore.get('bot/1/') === undefined).toBe(isConfirmed);
  },
);

interface Repetition {
  title: string;
  /** Milliseconds between the other order and the repetition. */
  pause?: number;
  /** What the server's records show about the first order when it is repeated. */
  lookLater: () => Observable<string | undefined>;
  /** The user's answer to the question whether to place the order again. */
  isConfirmed?: boolean;
  outcome: object;
  /** The repetition is sent with an id of its own, and not with that of the first order, or not at all. */
  hasNewId: boolean;
}

test.each<Repetition>([
  {
    title: 'same id while it can still arrive',
    lookLater: notThere,
    outcome: { status: 'accepted', reply: 'new' },
    hasNewId: false,
  },
  {
    title: 'new order if it exists and the user confirms',
    lookLater: found,
    isConfirmed: true,
    outcome: { status: 'accepted', reply: 'new' },
    hasNewId: true,
  },
  {
    title: 'nothing if it exists and the user declines',
    lookLater: found,
    isConfirmed: false,
    outcome: { status: 'stopped' },
    hasNewId: false,
  },
  {
    title: 'nothing if the records fail to load',
    lookLater: unreadable,
    outcome: { status: 'unknown' },
    hasNewId: false,
  },
  {
    title: 'new order if it is too late to arrive',
    pause: afterMaxDelivery,
    lookLater: notThere,
    outcome: { status: 'accepted', reply: 'new' },
    hasNewId: true,
  },
])('repeating an order without a response after another one was accepted: $title', async (row) => {
  const { pause = 0, lookLater, isConfirmed = true, outcome, hasNewId } = row;
  answerDialogs(isConfirmed);
  const ids = new Set<string>();
  let look = notThere;
  const buy = (amount: number, reply: Observable<string>) =>
    change({
      lockKey: 'order',
      kind: 'spot.create',
      choice: amount,
      precondition: noPrecondition('a test'),
      onOutcome: vi.fn(),
      steps: (_choice, { send }) =>
        send(
          (id) => {
            ids.add(id);
            return reply;
          },
          () => look(),
          { createsRecord: true },
        ),
    });
  const first = buy(1, lostResponse);
  await vi.advanceTimersByTimeAsync(afterSearches);
  expect((await first).status).toBe('unknown');
  await buy(2, of('second'));
  await vi.advanceTimersByTimeAsync(pause);
  look = lookLater;
  expect(await buy(1, of('new'))).toMatchObject(outcome);
  expect(ids.size).toBe(hasNewId ? 3 : 2);
});

test('a change that is repeated after another one is compared with the state right before it', async () => {
  answerDialogs(true);
  let balance = 1;
  const request = vi.fn(() => lostResponse);
  /** The response is always lost. A higher balance than before the deposit then proves that it has succeeded. */
  const deposit = async () => {
    const before = balance;
    const outcome = runSameChange(({ send }) =>
      send(request, () => of(balance > before ? balance : undefined)),
    );
    await vi.advanceTimersByTimeAsync(afterSearches);
    return outcome;
  };
  await deposit();
  // The first deposit arrives late.
  balance = 2;
  await change({
    lockKey: 'bot/1',
    kind: 'bot.set/stop',
    choice: 3,
    precondition: noPrecondition('a test'),
    steps: (_, { send }) => send(() => of('done'), notThere),
  });
  // As another change was accepted since, the user is asked whether to deposit once more, and confirms. This deposit never arrives.
  // Compared with the balance before the first one, it would seem to have succeeded.
  expect(await deposit()).toEqual({ status: 'unknown', done: 0 });
  expect(await deposit()).toEqual({ status: 'unknown', done: 0 });
  expect(request).toHaveBeenCalledTimes(3);
});
