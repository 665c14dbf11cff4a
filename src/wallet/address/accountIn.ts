import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex } from '@noble/hashes/utils.js';
import { hasRightCapitals, isEthereumAddress } from './ethereum';

/** What an address names, as digits: the same account can be written in several ways. */
interface Account {
  account: string;
}
export type Misspelling = 'onchain_address_incomplete' | 'onchain_address_mistyped';
/** Nothing for a text that isn't written in the form at all: it may be right in another one. */
export type Form = (text: string) => Account | Misspelling | undefined;

const mistyped = 'onchain_address_mistyped';

export const ethereum: Form = (text) => {
  if (!/^0x/i.test(text)) return undefined;
  if (!isEthereumAddress(text)) return 'onchain_address_incomplete';
  return hasRightCapitals(text) ? { account: text.slice(2).toLowerCase() } : mistyped;
};

const base58 = '123456789ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnopqrstuvwxyz';
const rippleBase58 = 'rpshnaf39wBUDNEGHJKLM4PQRST7VWXYZ2bcdeCg65jkm8oFqi1tuvAxyz';

/** Nothing where a letter is none of the alphabet's. */
const bytesOf = (text: string, alphabet: string): Uint8Array | undefined => {
  const bytes: number[] = [];
  for (const letter of text) {
    let carry = alphabet.indexOf(letter);
    if (carry < 0) return undefined;
    for (const [place, byte] of bytes.entries()) {
      carry += byte * 58;
      bytes[place] = carry % 256;
      carry = Math.floor(carry / 256);
    }
    for (; carry > 0; carry = Math.floor(carry / 256)) bytes.push(carry % 256);
  }
  const zeros = [...text].findIndex((letter) => letter !== alphabet[0]);
  return Uint8Array.from([...bytes, ...Array<number>(zeros < 0 ? text.length : zeros).fill(0)].toReversed());
};

const isSame = (one: Uint8Array, other: Uint8Array) => bytesToHex(one) === bytesToHex(other);

/** Ends with four bytes of a hash. `starts`: the letters with which the network's addresses begin. */
export const hashed =
  (starts: string, alphabet = base58): Form =>
  (text) => {
    if (!starts.includes(text.charAt(0)) || !/^\w{25,35}$/.test(text)) return undefined;
    const bytes = bytesOf(text, alphabet);
    const told = bytes?.subarray(0, 21);
    return bytes?.length === 25 && told && isSame(sha256(sha256(told)).subarray(0, 4), bytes.subarray(21))
      ? { account: bytesToHex(told.subarray(1)) }
      : mistyped;
  };

export const ripple = hashed('r', rippleBase58);

/** A bare key: only its length can be wrong. */
export const solana: Form = (text) => {
  if (!/^\w{32,44}$/.test(text)) return undefined;
  const bytes = bytesOf(text, base58);
  return bytes?.length === 32 ? { account: bytesToHex(bytes) } : mistyped;
};

const bech32 = 'qpzry9x8gf2tvdw0s3jn54khce6mua7l';
const generators = [0x3b6a57b2, 0x26508e6d, 0x1ea119fa, 0x3d4233dd, 0x2a1462b3];
const remainderOf = (values: readonly number[]) => {
  let sum = 1;
  for (const value of values) {
    const top = sum >>> 25;
    sum = ((sum & 0x1ffffff) << 5) ^ value;
    for (const [place, generator] of generators.entries()) if ((top >>> place) & 1) sum ^= generator;
  }
  return sum;
};
/** Of the first version, and of all later ones. */
const [firstRemainder, laterRemainder] = [1, 0x2bc830a3];

/** "bc1q…": a version leads, and the checksum at the end covers the prefix, too. */
export const prefixed =
  (prefix: string): Form =>
  (text) => {
    const small = text.toLowerCase();
    if (!small.startsWith(`${prefix}1`)) return undefined;
    const digits = Array.from(small.slice(prefix.length + 1), (letter) => bech32.indexOf(letter));
    const codes = [...prefix].map((letter) => letter.charCodeAt(0));
    const sum = remainderOf([
      ...codes.map((code) => code >> 5),
      0,
      ...codes.map((code) => code & 31),
      ...digits,
    ]);
    const isWhole = (text === small || text === text.toUpperCase()) && !digits.includes(-1);
    if (!isWhole || sum !== (digits[0] === 0 ? firstRemainder : laterRemainder)) return mistyped;
    return { account: digits.slice(1, -6).join('') };
  };

const base64 = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_';

/** 34 bytes and their checksum of 16 bits: the first one says how it is to be used, the others who it is. */
export const ton: Form = (text) => {
  if (!/^[\w+/-]{48}$/.test(text)) return undefined;
  const digits = [...text.replaceAll('+', '-').replaceAll('/', '_')].map((letter) => base64.indexOf(letter));
  const bits = digits.map((digit) => digit.toString(2).padStart(6, '0')).join('');
  // With its checksum behind it, a right one leaves no remainder.
  let sum = 0;
  for (const bit of bits) {
    const top = sum >> 15;
    sum = ((sum << 1) & 0xffff) | Number(bit);
    if (top) sum ^= 0x1021;
  }
  return sum === 0 ? { account: bits.slice(8, -16) } : mistyped;
};
