/*
 * Checks how entered addresses are judged, parsed and shortened. `upperCaseAddress` doubles as the
 * contract of the sent token, so it is a well-formed address that must still be rejected as a
 * recipient.
 */
import { expect, test } from 'vitest';
import { $st } from '@/base/texts/translate';
import { checksumAddress } from '@/wallet/address/ethereum';
import { AddressUtils, checkAddressValid, readAddress } from './address';

/** Written with its checksum, which only has capitals for this address. */
const upperCaseAddress = '0x52908400098527886E0F7030069857D2E4169EE7';
/**
 * Has letters of both cases, so swapping the case of two of them breaks the checksum.
 */
const mixedCaseAddress = '0xfB6916095ca1df60bB79Ce92cE3Ea74c37c5d359';

test('writes an address with its checksum', () => {
  expect(checksumAddress(mixedCaseAddress.toLowerCase())).toBe(mixedCaseAddress);
  expect(checksumAddress(upperCaseAddress.toLowerCase())).toBe(upperCaseAddress);
});

// The first four rows follow the order of the checks in `checkAddressValid`, and each passes the
// checks before its own: "1x23" is long enough and alphanumeric, but lacks the prefix. The
// remaining rows get their text from `addressFault`.
test.each([
  ['', 'balance_withdraw_address_blank'],
  ['0', 'withdraw_address_invalid_larger'],
  ['0x12-3', 'balance_withdraw_address_error'],
  ['1x23', 'withdraw_address_invalid_erc20'],
  ['0x', 'onchain_address_incomplete'],
  [mixedCaseAddress.slice(0, -1), 'onchain_address_incomplete'],
  [mixedCaseAddress.replace('fB', 'Fb'), 'onchain_address_mistyped'],
  [mixedCaseAddress.replace('fB', 'gB'), 'onchain_address_mistyped'],
  [`0x${'0'.repeat(40)}`, 'onchain_address_nobody'],
  [upperCaseAddress, 'onchain_address_of_token'],
] as const)('rejects the address "%s" with the text "%s"', (address, text) => {
  // The last argument is the contract of the sent token.
  expect(checkAddressValid(address, $st, upperCaseAddress.toLowerCase())).toBe($st(text));
});

// Addresses in a single case have no checksum to verify.
test.each([
  mixedCaseAddress,
  mixedCaseAddress.toLowerCase(),
  ` ${mixedCaseAddress} `,
  `0x${mixedCaseAddress.slice(2).toUpperCase()}`,
])('accepts the address "%s"', (address) => {
  expect(checkAddressValid(address, $st, upperCaseAddress)).toBeUndefined();
  // Spaces and capitals are gone after parsing, so the four spellings compare as equal.
  expect(readAddress(address)).toBe(mixedCaseAddress.toLowerCase());
});

test('returns undefined for invalid addresses, and shortens long ones', () => {
  expect(['abc', 5, undefined, '0x12'].map(readAddress)).toEqual(Array(4).fill(undefined));
  expect(AddressUtils.toDisplayString(mixedCaseAddress)).toBe('0xfB6916...c5d359');
  // The capitals are computed again from the lower-case text, so both spellings look the same.
  expect(AddressUtils.toDisplayString(mixedCaseAddress.toLowerCase())).toBe('0xfB6916...c5d359');
  // With 11 characters it is within the limit of 17 and stays whole.
  expect(AddressUtils.toDisplayString('0x123456789')).toBe('0x123456789');
});
