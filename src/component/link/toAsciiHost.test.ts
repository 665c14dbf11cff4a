/*
 * Compares `toAsciiHost` with Node's own `domainToASCII`, so the expected hosts are computed
 * rather than written by hand.
 */
import { domainToASCII } from 'node:url';
import { expect, test } from 'vitest';
import { toAsciiHost } from './toAsciiHost';

test.each([
  'velkor.test',
  // The second letter is Cyrillic.
  'vеlkor.test',
  'Bücher.example',
  '例え.テスト',
  'münchen-ost.de',
  'пример.рф',
  '😀a.com',
])('encodes the host %s', (host) => expect(toAsciiHost(host)).toBe(domainToASCII(host)));
