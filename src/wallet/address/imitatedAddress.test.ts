/*
 * Checks which earlier address, if any, is reported as the one that a new address resembles. Each
 * case runs against three histories, as the result depends on the order of use as well as on the
 * characters.
 */
import { expect, test } from 'vitest';
import { imitatedAddress } from './imitatedAddress';

const known = '0xfB6916095ca1df60bB79Ce92cE3Ea74c37c5d359';
/**
 * Shares "0xfb6" and "d359" with the known address once capitals are ignored, but has zeros in the
 * middle.
 */
const twin = `0xfb6916${'0'.repeat(28)}c5d359`;
const tronAddress = 'TJRabPrwbZy45sbavfcjinPJC18kjpRTv8';

test('accepts the other spelling of a TON address', () => {
  const address = `UQBXa${'+/'.repeat(19)}aLmQ9`;
  const otherSpelling = address.replaceAll('+', '-').replaceAll('/', '_');
  expect(imitatedAddress(otherSpelling, [address])).toBeUndefined();
});

test.each([
  ['the same first and last digits', twin, known],
  ['the same address in lower case', known.toLowerCase(), undefined],
  ['only the same end', `0x${'1'.repeat(34)}c5d359`, undefined],
  ['an address of another chain with both in common', `TJRab${'1'.repeat(25)}RTv8`, tronAddress],
  ['both in common, except for capitals', `Tjrab${'1'.repeat(25)}rtv8`, tronAddress],
  ['nothing yet', '', undefined],
])('an address with %s', (_, address, imitated) => {
  // Histories list the latest address first, so the checked one is missing here, then the newest,
  // and finally the oldest.
  expect(imitatedAddress(address, [tronAddress, known])).toBe(imitated);
  // Still an imitation after it was used by mistake.
  expect(imitatedAddress(address, [address, tronAddress, known])).toBe(imitated);
  // The oldest one is the original.
  expect(imitatedAddress(address, [tronAddress, known, address])).toBeUndefined();
});
