import { createHash } from 'node:crypto';

export interface Chain {
  name: string;
  /** How many blocks a deposit waits for. */
  confirmations: number;
  /** What an address looks like, as a pattern that travels in a file. */
  pattern: string;
  /** An address of our own for somebody. */
  addressFor: (owner: string) => string;
  /** All users share one address; the memo tells them apart. */
  hasMemo: boolean;
}

const base58 = '123456789ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnopqrstuvwxyz';
const bech32 = 'qpzry9x8gf2tvdw0s3jn54khce6mua7l';
const base64url = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_';

/** The same text for the same seed, made of some letters. */
const textOf = (seed: string, letters: string, length: number) =>
  [...createHash('sha512').update(seed).digest()]
    .slice(0, length)
    .map((byte) => letters[byte % letters.length])
    .join('');

/** Addresses that begin with some text and go on with so many letters. */
const chain = (
  name: string,
  confirmations: number,
  [start, letters, length]: [start: string, letters: string, length: number],
  { pattern = `^${start}[${letters.replace('-', '\\-')}]{${length}}$`, hasMemo = false } = {},
): Chain => ({
  name,
  confirmations,
  pattern,
  hasMemo,
  addressFor: (owner) => start + textOf(`${name} ${hasMemo ? 'all' : owner}`, letters, length),
});

const hex: [string, string, number] = ['0x', '0123456789abcdef', 40];
const anyHex = { pattern: '^0x[0-9a-fA-F]{40}$' };

export const chains = {
  BTC: chain('BTC', 2, ['bc1q', bech32, 38], {
    pattern: `^(bc1[${bech32}]{39,59}|[13][${base58}]{25,34})$`,
  }),
  ERC20: chain('ERC20', 12, hex, anyHex),
  BEP20: chain('BEP20', 6, hex, anyHex),
  ARBITRUM: chain('ARBITRUM', 6, hex, anyHex),
  TRC20: chain('TRC20', 5, ['T', base58, 33]),
  SOL: chain('SOL', 3, ['', base58, 44], { pattern: `^[${base58}]{32,44}$` }),
  XRP: chain('XRP', 2, ['r', base58, 33], { pattern: `^r[${base58}]{24,34}$`, hasMemo: true }),
  TON: chain('TON', 2, ['UQ', base64url, 46], {
    pattern: '^[UE]Q[A-Za-z0-9_\\-]{46}$',
    hasMemo: true,
  }),
  DOGE: chain('DOGE', 6, ['D', base58, 33]),
  LTC: chain('LTC', 4, ['ltc1q', bech32, 38], {
    pattern: `^(ltc1[${bech32}]{39,59}|[LM3][${base58}]{26,33})$`,
  }),
  ADA: chain('ADA', 6, ['addr1q', bech32, 60], { pattern: `^addr1[${bech32}]{53,98}$` }),
  AVAX: chain('AVAX', 4, hex, anyHex),
  DOT: chain('DOT', 4, ['1', base58, 47], { pattern: `^1[${base58}]{46,47}$` }),
} satisfies Record<string, Chain>;
export type ChainName = keyof typeof chains;

/** What tells a user apart where an address is shared. */
export const memoFor = (userId: string): string => String(BigInt(userId) * 7n + 100_000n);
