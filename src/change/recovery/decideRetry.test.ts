import { expect, test } from 'vitest';
import { decideRetry, type PendingRequestState, type RetryDecision } from './decideRetry';
import { CancelledSince, PossibleResult, UnknownOutcomeError } from './search';

// The request whose response was lost was sent just now, long ago, or before another change.
const justNow: PendingRequestState = { isOld: false, laterChange: 'none', isReplaced: false };
const longAgo: PendingRequestState = { ...justNow, isOld: true };
const beforeLost: PendingRequestState = { ...justNow, laterChange: 'pending' };
const beforeOther: PendingRequestState = { ...justNow, laterChange: 'accepted' };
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
const secondOrder = { createsRecord: true, isOnlySearching: true };
/** Adding margin: other causes change the margin, too, so records prove nothing. */
const margin = { isProvable: false };

// `RetryDecision` explains the decisions.
test.each<[string, PendingRequestState, unknown, Parameters<typeof decideRetry>[2], RetryDecision]>([
  ['it succeeded', longAgo, reply, change, 'useEarlierResult'],
  ['it succeeded, and a later change is unanswered', beforeLost, reply, change, 'useEarlierResult'],
  ['it succeeded, and a later change was accepted', beforeOther, reply, change, 'askIfSucceeded'],
  ['it succeeded, and a check rejects a second order', beforeOther, reply, secondOrder, 'useEarlierResult'],
  ['its order was cancelled', justNow, cancelled, order, 'sendNew'],
  ['another device may have sent the same', justNow, new PossibleResult(reply), order, 'askIfUnknown'],
  ['it can still arrive', justNow, nothing, change, 'repeatWithSameId'],
  ['it can still arrive, after another change', beforeOther, nothing, change, 'repeatWithSameId'],
  ['a later change of the same kind may have replaced it', beforeSameKind, nothing, change, 'sendNew'],
  ['another device may have replaced the setting', justNow, nothing, setting, 'repeatWithNewId'],
  [
    'the order can still arrive, as later orders don’t replace it',
    beforeSameKind,
    nothing,
    order,
    'repeatWithSameId',
  ],
  ['it can no longer arrive', longAgo, nothing, order, 'sendNew'],
  ['the value fails to load', justNow, unreadable, change, 'unknown'],
  ['a later change may have affected the value', beforeLost, unreadable, change, 'askIfUnknown'],
  ['records can’t prove it', justNow, unreadable, margin, 'askIfUnknown'],
  ['records can’t prove it, but nothing has changed', justNow, nothing, margin, 'repeatWithSameId'],
  ['the orders fail to load', beforeSameKind, unreadable, order, 'unknown'],
  ['the orders fail to load, and it is too old to arrive', longAgo, unreadable, order, 'askIfUnknown'],
])('repeating a request whose response was lost: %s', (_, state, found, about, decision) => {
  expect(decideRetry(state, found, about)).toBe(decision);
});
