/*
 * Runs `fateOf` once for each row: what has happened since a request, what a look for it gave, and
 * what sort of change it is, against the expected fate. The aftermaths build on one another by
 * spreading, so a change to `justNow` reaches those that don't override the field. Many rows
 * differ in one input, which shows what turns the fate.
 */
import { expect, test } from 'vitest';
import { type Aftermath, type Fate, fateOf } from './fateOf';
import { CalledOff, Unknown } from './search';

const justNow: Aftermath = { isOld: false, followedBy: 'nothing', isReplaced: false };
const longAgo: Aftermath = { ...justNow, isOld: true };
const beforeLost: Aftermath = { ...justNow, followedBy: 'unanswered' };
const beforeOther: Aftermath = { ...justNow, followedBy: 'accepted' };
/**
 * Keeps `accepted` from `beforeOther`. With nothing found, a setting then becomes `new`, while an
 * order stays `sameAgain`.
 */
const beforeSameKind: Aftermath = { ...beforeOther, isReplaced: true };

const reply = 'done';
const calledOff = new CalledOff(reply);
/**
 * The look worked and found nothing, whereas `unreadable` leaves it open: for an old order that is
 * `new` against `askAnew`.
 */
const nothing = undefined;
const unreadable = new Unknown();

const setting = {};
const order = { leavesRecord: true };
const secondOrder = { leavesRecord: true, isRefused: true };
/**
 * Turns `unreadable` right after sending from `unknown` into `askAnew`.
 */
const margin = { isProvable: false };

test.each<[string, Aftermath, unknown, Parameters<typeof fateOf>[2], Fate]>([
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
  expect(fateOf(aftermath, found, about)).toBe(fate);
});
