/*
 * Compares `asciiHost` with Node's own encoder, so the table needs inputs but no expected results.
 */
import { domainToASCII } from 'node:url';
import { expect, test } from 'vitest';
import { asciiHost } from './asciiHost';

test.each([
  'velkor.test',
  'vеlkor.test',
  'Bücher.example',
  '例え.テスト',
  'münchen-ost.de',
  'пример.рф',
  '😀a.com',
])('encodes the host %s', (host) => expect(asciiHost(host)).toBe(domainToASCII(host)));
