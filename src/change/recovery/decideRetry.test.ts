import { expect, test } from 'vitest';
import { decideRetry, type EarlierRequestState, type RetryDecision } from './decideRetry';

// The request whose response was lost was sent just now, long ago, or before another change.
const justNow: EarlierRequestState = { canArrive: true, laterChange: 'none', hasLaterOfSameKind: false };
const longAgo: EarlierRequestState = { ...justNow, canArrive: false };
const beforeLost: EarlierRequestState = { ...justNow, laterChange: 'pending' };
const beforeOther: EarlierRequestState = { ...justNow, laterChange: 'accepted' };
const beforeSameKind: EarlierRequestState = { ...beforeOther, hasLaterOfSameKind: true };

/** What the records show about the earlier request. */
type Finding = Parameters<typeof decideRetry>[0];
type Repeated = Parameters<typeof decideRetry>[2];
const change: Repeated = { proof: 'record' };
/** Sets a state, so that sending it twice does no harm. */
const setting: Repeated = { proof: 'state' };
const order: Repeated = { proof: 'record', createsRecord: true };
/** A check has rejected another order, for example because the balance no longer suffices. */
const secondOrder: Repeated = { ...order, isOnlySearching: true };
/** Adding margin: other causes change the margin, too, so records don't prove that the request has succeeded. */
const margin: Repeated = { proof: 'failureOnly' };

// `startOver` sends a new request, and forgets the earlier one. For the other decisions see `RetryDecision`.
test.each<[string, EarlierRequestState, Finding, Repeated, RetryDecision]>([
  ['it succeeded', longAgo, 'succeeded', change, 'useEarlierResult'],
  ['it succeeded, and a later change is unanswered', beforeLost, 'succeeded', change, 'useEarlierResult'],
  ['it succeeded, and a later change was accepted', beforeOther, 'succeeded', change, 'askToRepeatSucceeded'],
  [
    'it succeeded, and a check rejects a second order',
    beforeOther,
    'succeeded',
    secondOrder,
    'useEarlierResult',
  ],
  ['its order was cancelled', justNow, 'cancelled', order, 'startOver'],
  ['another device may have sent the same', justNow, 'possible', order, 'askToRepeatUnknown'],
  ['it can still arrive', justNow, 'missing', change, 'repeatWithSameId'],
  ['it can still arrive, after another change', beforeOther, 'missing', change, 'repeatWithSameId'],
  ['a later change of the same kind may have replaced it', beforeSameKind, 'missing', change, 'startOver'],
  ['another device may have replaced the setting', justNow, 'missing', setting, 'repeatWithNewId'],
  [
    'the order can still arrive, as later orders don’t replace it',
    beforeSameKind,
    'missing',
    order,
    'repeatWithSameId',
  ],
  ['it can no longer arrive', longAgo, 'missing', order, 'startOver'],
  ['the value fails to load', justNow, 'unreadable', change, 'reportUnknown'],
  ['a later change may have affected the value', beforeLost, 'unreadable', change, 'askToRepeatUnknown'],
  ['records can’t prove it', justNow, 'unreadable', margin, 'askToRepeatUnknown'],
  ['records can’t prove it, but nothing has changed', justNow, 'missing', margin, 'repeatWithSameId'],
  ['the orders fail to load', beforeSameKind, 'unreadable', order, 'reportUnknown'],
  [
    'the orders fail to load, and it is too old to arrive',
    longAgo,
    'unreadable',
    order,
    'askToRepeatUnknown',
  ],
])('repeating a request whose response was lost: %s', (_, state, finding, repeated, decision) => {
  expect(decideRetry(finding, state, repeated)).toBe(decision);
});
