// Simulates the addresses of blockchains.

import { createHash } from 'node:crypto';

export interface Chain {
  name: string;
  /** Number of blocks until a deposit is confirmed. */
  confirmations: number;
  /** Regular expression for addresses, as text, as it is part of a file that the app loads. */
  pattern: string;
  /** Creates the deposit address of an owner. */
  addressFor: (owner: string) => string;
  /** All users share one address and are identified by a memo. */
  hasMemo: boolean;
}

const base58 = '123456789ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnopqrstuvwxyz';
const rippleBase58 = 'rpshnaf39wBUDNEGHJKLM4PQRST7VWXYZ2bcdeCg65jkm8oFqi1tuvAxyz';
const bech32 = 'qpzry9x8gf2tvdw0s3jn54khce6mua7l';

const sha256 = (bytes: Buffer) => createHash('sha256').update(bytes).digest();
const inBase58 = (bytes: Buffer, alphabet: string) => {
  let text = '';
  for (let remaining = BigInt(`0x${bytes.toString('hex')}`); remaining > 0n; remaining /= 58n)
    text = alphabet.charAt(Number(remaining % 58n)) + text;
  // Each leading zero byte is encoded as the first letter.
  const zeros = bytes.findIndex((byte) => byte !== 0);
  return alphabet.charAt(0).repeat(zeros) + text;
};

/** Encodes a key as an address in the chain's format, with a checksum if the app verifies one. */
type EncodeAddress = (key: Buffer) => string;

const hexAddress: EncodeAddress = (key) => `0x${key.toString('hex', 0, 20)}`;
/** `version`: first byte, which determines the first letter of the address. */
const base58Check =
  (version: number, alphabet = base58): EncodeAddress =>
  (key) => {
    const payload = Buffer.from([version, ...key.subarray(0, 20)]);
    return inBase58(Buffer.from([...payload, ...sha256(sha256(payload)).subarray(0, 4)]), alphabet);
  };
const plainBase58: EncodeAddress = (key) => inBase58(key, base58);
const tonAddress: EncodeAddress = (key) => {
  // 0x51 marks addresses that keep payments even if they fail, and 0 is the id of the workchain.
  const payload = [0x51, 0, ...key];
  // CRC-16 of the payload.
  let checksum = 0;
  for (const byte of payload) {
    checksum ^= byte << 8;
    for (let bit = 0; bit < 8; bit++)
      checksum = ((checksum << 1) ^ (checksum & 0x8000 ? 0x1021 : 0)) & 0xffff;
  }
  return Buffer.from([...payload, checksum >> 8, checksum & 255]).toString('base64url');
};
/** Encodes addresses without a valid checksum, for chains whose checksum the app doesn't verify. */
const uncheckedAddress =
  (prefix: string, letters: string, length: number): EncodeAddress =>
  (key) =>
    prefix +
    [...createHash('sha512').update(key).digest()]
      .slice(0, length)
      .map((byte) => letters[byte % letters.length])
      .join('');

const chain = (
  name: string,
  confirmations: number,
  encode: EncodeAddress,
  pattern: string,
  { hasMemo = false } = {},
): Chain => ({
  name,
  confirmations,
  pattern,
  hasMemo,
  addressFor: (owner) => encode(sha256(Buffer.from(`${name} ${hasMemo ? 'all' : owner}`))),
});

const anyHex = '^0x[0-9a-fA-F]{40}$';

export const chains = {
  BTC: chain('BTC', 2, base58Check(0), `^(bc1[${bech32}]{39,59}|[13][${base58}]{25,34})$`),
  ERC20: chain('ERC20', 12, hexAddress, anyHex),
  BEP20: chain('BEP20', 6, hexAddress, anyHex),
  ARBITRUM: chain('ARBITRUM', 6, hexAddress, anyHex),
  TRC20: chain('TRC20', 5, base58Check(0x41), `^T[${base58}]{33}$`),
  SOL: chain('SOL', 3, plainBase58, `^[${base58}]{32,44}$`),
  XRP: chain('XRP', 2, base58Check(0, rippleBase58), `^r[${base58}]{24,34}$`, { hasMemo: true }),
  TON: chain('TON', 2, tonAddress, '^[UE]Q[A-Za-z0-9_\\-]{46}$', { hasMemo: true }),
  DOGE: chain('DOGE', 6, base58Check(0x1e), `^D[${base58}]{33}$`),
  LTC: chain('LTC', 4, base58Check(0x30), `^(ltc1[${bech32}]{39,59}|[LM3][${base58}]{26,33})$`),
  ADA: chain('ADA', 6, uncheckedAddress('addr1q', bech32, 60), `^addr1[${bech32}]{53,98}$`),
  AVAX: chain('AVAX', 4, hexAddress, anyHex),
  DOT: chain('DOT', 4, uncheckedAddress('1', base58, 47), `^1[${base58}]{46,47}$`),
} satisfies Record<string, Chain>;
export type ChainName = keyof typeof chains;

/** Identifies a user on chains with a shared address. The formula is arbitrary, but gives each user another number. */
export const memoFor = (userId: string): string => String(BigInt(userId) * 7n + 100_000n);
