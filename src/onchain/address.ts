import { keccak_256 } from '@noble/hashes/sha3.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import type { PlainMessageId } from '@/base/texts/translate';

const zeroAddress = `0x${'0'.repeat(40)}`;

/** As people are shown an address, and copy it: its capitals are a checksum that catches a slip. */
export const checksumAddress = (address: string): string => {
  const digits = address.slice(2).toLowerCase();
  const hash = bytesToHex(keccak_256(utf8ToBytes(digits)));
  return `0x${[...digits]
    .map((digit, place) => (Number.parseInt(hash.charAt(place), 16) >= 8 ? digit.toUpperCase() : digit))
    .join('')}`;
};

const isAddress = (text: string): boolean => /^0x[\da-f]{40}$/i.test(text);

/** An address from outside as the app holds it, in lower case; nothing where a text is none. */
export const readAddress = (text: unknown): string | undefined => {
  if (typeof text !== 'string') return undefined;
  const address = text.trim();
  return isAddress(address) ? address.toLowerCase() : undefined;
};

/**
 * Why coins can't go to an address; nothing when they can. `token`: the contract of what is sent, which keeps for good
 * whatever is sent to it.
 */
export const checkAddressValid = (
  address: string,
  translate: (id: PlainMessageId) => string,
  token?: string,
): string | undefined => {
  const text = address.trim();
  if (!text) return translate('balance_withdraw_address_blank');
  if (text.length < 2) return translate('withdraw_address_invalid_larger');
  if (!/^[A-Za-z0-9]+$/.test(text)) return translate('balance_withdraw_address_error');
  if (!/^0x/i.test(text)) return translate('withdraw_address_invalid_erc20');
  if (!isAddress(text)) return translate('onchain_address_incomplete');
  const digits = text.slice(2);
  const isMixed = digits !== digits.toLowerCase() && digits !== digits.toUpperCase();
  if (isMixed && `0x${digits}` !== checksumAddress(text)) return translate('onchain_address_mistyped');
  const plain = text.toLowerCase();
  if (plain === zeroAddress) return translate('onchain_address_nobody');
  if (plain === token?.toLowerCase()) return translate('onchain_address_of_token');
  return undefined;
};

/** How an address is shown where there is little room. */
export const AddressUtils = {
  toDisplayString: (address: string): string => {
    // The same contract never reads differently on two pages.
    const text = isAddress(address) ? checksumAddress(address) : address;
    return text.length > 11 ? `${text.slice(0, 4)}...${text.slice(-4)}` : text;
  },
  toDisplayFirstString: (address: string): string => address.slice(0, 5),
};
