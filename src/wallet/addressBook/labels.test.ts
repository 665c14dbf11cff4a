/*
 * Checks that internal account labels survive a round trip through formatting and parsing, and
 * that cleaned typed labels never parse as internal accounts.
 */
import { expect, test } from 'vitest';
import { formatInternalAccountTag, parseInternalAccountTag, plainLabel } from './labels';

test.each(['', 'Ann', 'Ann UID 5', 'UID 5'])(
  'restores remark "%s" and UID from an internal account label',
  (remark) => {
    // The remark "Ann UID 5" works because the pattern is greedy: the last "UID" starts the id.
    expect(parseInternalAccountTag(formatInternalAccountTag(remark, '10000002'))).toEqual({
      remark,
      uid: '10000002',
    });
  },
);

test('never reads a typed label as an internal account', () => {
  // Starts with the invisible character that marks labels of internal accounts.
  const copiedLabel = formatInternalAccountTag('Ann', '666');
  for (const label of ['UID 666', 'Ann UID 666', copiedLabel])
    expect(parseInternalAccountTag(plainLabel(label))).toBeUndefined();
});
