/*
 * Checks the conversion between stored requests and those the app uses, in both directions. Each
 * row lays some stored fields over a common base, names fields expected after parsing, and has to
 * come back from formatting with its stored values.
 */
import { expect, test } from 'vitest';
import { formatRequest, parseRequest, type RequestOnDevice } from './requestFormat';
import type { PendingRequest } from './requestTypes';

/**
 * Without `reply` and `isRead`, this counts as unanswered. The rows add only what differs.
 */
const stored: RequestOnDevice = {
  id: '1',
  since: 1,
  time: 2,
  what: 'futures.edit',
  chosen: 'hash',
  step: '0',
};

// Devices have such requests from earlier versions of the app. The app uses other names for their fields.
test.each<[string, Partial<RequestOnDevice>, Partial<PendingRequest>]>([
  [
    'a request without a response',
    {},
    { kind: 'futures.edit', fingerprint: 'hash', waitsFor: 'response', laterAccepted: undefined },
  ],
  [
    'a success that the user does not know of',
    { reply: null, isRead: false },
    { waitsFor: 'notice', reply: null },
  ],
  [
    'a success that the user knows of',
    { reply: 'done', isRead: true },
    { waitsFor: 'followUp', reply: 'done' },
  ],
  ['a request before another accepted change', { isPast: true }, { laterAccepted: 'otherKind' }],
  [
    'a request before an accepted change of the same kind',
    { isPast: true, isReplaced: true },
    { laterAccepted: 'sameKind' },
  ],
  [
    'a follow-up that replaces that of request 0',
    { followUp: { kind: 'futures.exits', carriesOut: '0', completed: ['stop'], isDone: true } },
    { followUp: { kind: 'futures.exits', replacedId: '0', completed: ['stop'], isDone: true } },
  ],
])('reads and writes %s', (_, fields, expected) => {
  const request = parseRequest({ ...stored, ...fields });
  expect(request).toMatchObject(expected);
  // Formatting also writes out defaults, such as `isPast: false` for the first row, so this
  // compares only the fields that were stored.
  expect(formatRequest(request)).toMatchObject({ ...stored, ...fields });
});
