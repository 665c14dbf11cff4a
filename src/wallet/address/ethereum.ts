import { keccak_256 } from '@noble/hashes/sha3.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

export const isEthereumAddress = (text: string): boolean => /^0x[\da-f]{40}$/i.test(text);

/** Capitalizes an address so that its letters contain a checksum (EIP-55). */
export const checksumAddress = (address: string): string => {
  const digits = address.slice(2).toLowerCase();
  const hash = bytesToHex(keccak_256(utf8ToBytes(digits)));
  return `0x${[...digits]
    .map((digit, index) => (Number.parseInt(hash.charAt(index), 16) >= 8 ? digit.toUpperCase() : digit))
    .join('')}`;
};

/** Whether the checksum matches. Addresses in lower or upper case alone have none. */
export const isChecksumValid = (address: string): boolean => {
  const digits = address.slice(2);
  return [digits.toLowerCase(), digits.toUpperCase(), checksumAddress(address).slice(2)].includes(digits);
};
