import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex } from '@noble/hashes/utils.js';
import { isChecksumValid, isEthereumAddress } from './ethereum';

/** Payload of an address, without prefix and checksum. Different spellings of one address have the same payload. */
interface Account {
  account: string;
}
/** Ids of the error texts for an address of the wrong length, and for one with another typo. */
export type AddressTypo = 'onchain_address_incomplete' | 'onchain_address_mistyped';
/**
 * Parses an address. Returns `undefined` if the text has another format. A new format also needs an entry for its network in
 * `addressFault.ts`.
 */
export type AddressFormat = (text: string) => Account | AddressTypo | undefined;

const mistyped = 'onchain_address_mistyped';

export const ethereum: AddressFormat = (text) => {
  if (!/^0x/i.test(text)) return undefined;
  // An address has 42 characters: "0x" and 40 digits.
  if (!isEthereumAddress(text)) return text.length === 42 ? mistyped : 'onchain_address_incomplete';
  return isChecksumValid(text) ? { account: text.slice(2).toLowerCase() } : mistyped;
};

const base58 = '123456789ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnopqrstuvwxyz';
const rippleBase58 = 'rpshnaf39wBUDNEGHJKLM4PQRST7VWXYZ2bcdeCg65jkm8oFqi1tuvAxyz';

/** Decodes Base58. Returns `undefined` if a character isn't in the alphabet. */
const bytesOf = (text: string, alphabet: string): Uint8Array | undefined => {
  // The lowest byte comes first until the end, where the order is reversed.
  const bytes: number[] = [];
  for (const letter of text) {
    let carry = alphabet.indexOf(letter);
    if (carry < 0) return undefined;
    for (const [index, byte] of bytes.entries()) {
      carry += byte * 58;
      bytes[index] = carry % 256;
      carry = Math.floor(carry / 256);
    }
    for (; carry > 0; carry = Math.floor(carry / 256)) bytes.push(carry % 256);
  }
  // Each leading "1" (the first letter of the alphabet) stands for a zero byte.
  const zeros = [...text].findIndex((letter) => letter !== alphabet[0]);
  return Uint8Array.from([...bytes, ...Array<number>(zeros < 0 ? text.length : zeros).fill(0)].toReversed());
};

/** Compares by value, as typed arrays are only equal to themselves. */
const hasSameBytes = (a: Uint8Array, b: Uint8Array) => bytesToHex(a) === bytesToHex(b);

/**
 * Base58 address of 25 bytes: a version, the account (20 bytes) and a checksum (4 bytes). `firstLetters`: allowed first
 * characters on this network.
 */
export const base58Format =
  (firstLetters: string, alphabet = base58): AddressFormat =>
  (text) => {
    if (!firstLetters.includes(text.charAt(0)) || !/^\w{25,35}$/.test(text)) return undefined;
    const bytes = bytesOf(text, alphabet);
    if (bytes?.length !== 25) return mistyped;
    const [versionAndAccount, checksum] = [bytes.subarray(0, 21), bytes.subarray(21)];
    const expectedChecksum = sha256(sha256(versionAndAccount)).subarray(0, 4);
    return hasSameBytes(expectedChecksum, checksum)
      ? { account: bytesToHex(versionAndAccount.subarray(1)) }
      : mistyped;
  };

export const ripple = base58Format('r', rippleBase58);

/** Solana addresses have no checksum, so only their length can be checked. */
export const solana: AddressFormat = (text) => {
  if (!/^\w{32,44}$/.test(text)) return undefined;
  const bytes = bytesOf(text, base58);
  return bytes?.length === 32 ? { account: bytesToHex(bytes) } : mistyped;
};

// The alphabet and the checksum polynomial of Bech32 (BIP-173).
const bech32 = 'qpzry9x8gf2tvdw0s3jn54khce6mua7l';
const generators = [0x3b6a57b2, 0x26508e6d, 0x1ea119fa, 0x3d4233dd, 0x2a1462b3];
const checksumOf = (values: readonly number[]) => {
  let sum = 1;
  for (const value of values) {
    const top = sum >>> 25;
    sum = ((sum & 0x1ffffff) << 5) ^ value;
    for (const [index, generator] of generators.entries()) if ((top >>> index) & 1) sum ^= generator;
  }
  return sum;
};
/** Expected checksums of version 0 (Bech32) and of later versions (Bech32m). */
const [bech32Checksum, bech32mChecksum] = [1, 0x2bc830a3];

/** "bc1q…": the first character after the prefix is the version. The checksum at the end also covers the prefix. */
export const bech32Format =
  (prefix: string): AddressFormat =>
  (text) => {
    const lowerCase = text.toLowerCase();
    if (!lowerCase.startsWith(`${prefix}1`)) return undefined;
    const digits = Array.from(lowerCase.slice(prefix.length + 1), (letter) => bech32.indexOf(letter));
    const codes = [...prefix].map((letter) => letter.charCodeAt(0));
    // For the checksum, each character of the prefix is split: first the high bits of all, then a 0, then their low bits.
    const sum = checksumOf([
      ...codes.map((code) => code >> 5),
      0,
      ...codes.map((code) => code & 31),
      ...digits,
    ]);
    const isWellFormed = (text === lowerCase || text === text.toUpperCase()) && !digits.includes(-1);
    if (!isWellFormed || sum !== (digits[0] === 0 ? bech32Checksum : bech32mChecksum)) return mistyped;
    // Without the version and the six characters of the checksum.
    return { account: digits.slice(1, -6).join('') };
  };

const base64 = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_';

/** 34 bytes and a 16-bit checksum. The first byte contains flags, so it isn't part of the account. */
export const ton: AddressFormat = (text) => {
  if (!/^[\w+/-]{48}$/.test(text)) return undefined;
  const digits = [...text.replaceAll('+', '-').replaceAll('/', '_')].map((letter) => base64.indexOf(letter));
  const bits = digits.map((digit) => digit.toString(2).padStart(6, '0')).join('');
  // CRC-16 with the polynomial 0x1021. Over an address with its checksum, the result is 0.
  let sum = 0;
  for (const bit of bits) {
    const top = sum >> 15;
    sum = ((sum << 1) & 0xffff) | Number(bit);
    if (top) sum ^= 0x1021;
  }
  return sum === 0 ? { account: bits.slice(8, -16) } : mistyped;
};
