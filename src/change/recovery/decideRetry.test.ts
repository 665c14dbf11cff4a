import { expect, test } from 'vitest';
import { decideRetry, type PendingRequestState, type RetryDecision } from './decideRetry';
import { CancelledSince, Unknown } from './search';

const justNow: PendingRequestState = { isOld: false, followedBy: 'nothing', isReplaced: false };
const longAgo: PendingRequestState = { ...justNow, isOld: true };
const beforeLost: PendingRequestState = { ...justNow, followedBy: 'unanswered' };
const beforeOther: PendingRequestState = { ...justNow, followedBy: 'accepted' };
const beforeSameKind: PendingRequestState = { ...beforeOther, isReplaced: true };

const reply = 'done';
const calledOff = new CancelledSince(reply);
const nothing = undefined;
const unreadable = new Unknown();

const setting = {};
const order = { createsRecord: true };
const secondOrder = { createsRecord: true, isRefused: true };
const margin = { isProvable: false };

test.each<[string, PendingRequestState, unknown, Parameters<typeof decideRetry>[2], RetryDecision]>([
  ['it went through', longAgo, reply, setting, 'wasEarlier'],
  ['it went through, and the next one perhaps', beforeLost, reply, setting, 'wasEarlier'],
  ['it went through, and something else after it', beforeOther, reply, setting, 'askOnceMore'],
  ['it stands, and took the money for a second one', beforeOther, reply, secondOrder, 'wasEarlier'],
  ['it was called off', justNow, calledOff, order, 'new'],
  ['it can still arrive', justNow, nothing, setting, 'sameAgain'],
  ['it can still arrive, after something else', beforeOther, nothing, setting, 'sameAgain'],
  ['it never came, or was replaced', beforeSameKind, nothing, setting, 'new'],
  ['it can still arrive, as no order replaces another', beforeSameKind, nothing, order, 'sameAgain'],
  ['it never came', longAgo, nothing, order, 'new'],
  ['nobody can tell yet', justNow, unreadable, setting, 'unknown'],
  ['nobody can tell whose work a figure is', beforeLost, unreadable, setting, 'askAnew'],
  ['nobody will ever tell whose work a figure is', justNow, unreadable, margin, 'askAnew'],
  ['it has changed nothing yet', justNow, nothing, margin, 'sameAgain'],
  ['nobody can read the orders yet', beforeSameKind, unreadable, order, 'unknown'],
  ['nobody can tell after all that time', longAgo, unreadable, order, 'askAnew'],
])('an earlier request without an answer: %s', (_, aftermath, found, about, fate) => {
  expect(decideRetry(aftermath, found, about)).toBe(fate);
});
