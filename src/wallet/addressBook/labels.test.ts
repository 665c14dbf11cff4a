import { expect, test } from 'vitest';
import { formatInternalAccountTag, parseInternalAccountTag, plainLabel } from './labels';

test.each(['', 'Ann', 'Ann UID 5', 'UID 5'])('the remark "%s" comes back with its UID', (remark) => {
  expect(parseInternalAccountTag(formatInternalAccountTag(remark, '10000002'))).toEqual({
    remark,
    uid: '10000002',
  });
});

test('a label that somebody types is never an internal account', () => {
  const copied = formatInternalAccountTag('Ann', '666');
  for (const label of ['UID 666', 'Ann UID 666', copied])
    expect(parseInternalAccountTag(plainLabel(label))).toBeUndefined();
});
