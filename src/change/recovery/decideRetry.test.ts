import { expect, test } from 'vitest';
import { decideRetry, type PendingRequestState, type RetryDecision } from './decideRetry';
import { CancelledSince, PossibleResult, UnknownOutcomeError } from './search';

// The request whose response was lost was sent just now, long ago, or before another change.
const justNow: PendingRequestState = { isOld: false, followedBy: 'nothing', isReplaced: false };
const longAgo: PendingRequestState = { ...justNow, isOld: true };
const beforeLost: PendingRequestState = { ...justNow, followedBy: 'unanswered' };
const beforeOther: PendingRequestState = { ...justNow, followedBy: 'accepted' };
const beforeSameKind: PendingRequestState = { ...beforeOther, isReplaced: true };

// Results of the search for the request.
const reply = 'done';
const cancelled = new CancelledSince(reply);
const nothing = undefined;
/** The search failed. */
const unreadable = new UnknownOutcomeError();

// Options that describe the change.
const change = {};
/** Sets a state, so that sending it twice does no harm. */
const setting = { isState: true };
const order = { createsRecord: true };
/** A check has rejected another order, for example because the balance no longer suffices. */
const secondOrder = { createsRecord: true, isRejected: true };
/** Adding margin: other causes change the margin, too, so records prove nothing. */
const margin = { isProvable: false };

// "sameAgain" and "anotherId" refer to the request's id. "ask…" lets the user decide: see `RetryDecision`.
test.each<[string, PendingRequestState, unknown, Parameters<typeof decideRetry>[2], RetryDecision]>([
  ['it succeeded', longAgo, reply, change, 'wasEarlier'],
  ['it succeeded, and a later change is unanswered', beforeLost, reply, change, 'wasEarlier'],
  ['it succeeded, and a later change was accepted', beforeOther, reply, change, 'askOnceMore'],
  ['it succeeded, and a check rejects a second order', beforeOther, reply, secondOrder, 'wasEarlier'],
  ['its order was cancelled', justNow, cancelled, order, 'new'],
  ['another device may have sent the same', justNow, new PossibleResult(reply), order, 'askAnew'],
  ['it can still arrive', justNow, nothing, change, 'sameAgain'],
  ['it can still arrive, after another change', beforeOther, nothing, change, 'sameAgain'],
  ['a later change of the same kind may have replaced it', beforeSameKind, nothing, change, 'new'],
  ['another device may have replaced the setting', justNow, nothing, setting, 'anotherId'],
  [
    'the order can still arrive, as later orders don’t replace it',
    beforeSameKind,
    nothing,
    order,
    'sameAgain',
  ],
  ['it can no longer arrive', longAgo, nothing, order, 'new'],
  ['the value fails to load', justNow, unreadable, change, 'unknown'],
  ['a later change may have affected the value', beforeLost, unreadable, change, 'askAnew'],
  ['records can’t prove it', justNow, unreadable, margin, 'askAnew'],
  ['records can’t prove it, but nothing has changed', justNow, nothing, margin, 'sameAgain'],
  ['the orders fail to load', beforeSameKind, unreadable, order, 'unknown'],
  ['the orders fail to load, and it is too old to arrive', longAgo, unreadable, order, 'askAnew'],
])('repeating a request whose response was lost: %s', (_, state, found, about, decision) => {
  expect(decideRetry(state, found, about)).toBe(decision);
});
