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
const rippleBase58 = 'rpshnaf39wBUDNEGHJKLM4PQRST7VWXYZ2bcdeCg65jkm8oFqi1tuvAxyz';
const bech32 = 'qpzry9x8gf2tvdw0s3jn54khce6mua7l';

const sha256 = (bytes: Buffer) => createHash('sha256').update(bytes).digest();
const inBase58 = (bytes: Buffer, alphabet: string) => {
  let text = '';
  for (let rest = BigInt(`0x${bytes.toString('hex')}`); rest > 0n; rest /= 58n)
    text = alphabet.charAt(Number(rest % 58n)) + text;
  const zeros = bytes.findIndex((byte) => byte !== 0);
  return alphabet.charAt(0).repeat(zeros) + text;
};

/** Writes an account's key as its chain does, with the checksum by which apps find a slip. */
type Write = (key: Buffer) => string;

const inHex: Write = (key) => `0x${key.toString('hex', 0, 20)}`;
const hashed =
  (version: number, alphabet = base58): Write =>
  (key) => {
    const told = Buffer.from([version, ...key.subarray(0, 20)]);
    return inBase58(Buffer.from([...told, ...sha256(sha256(told)).subarray(0, 4)]), alphabet);
  };
const bare: Write = (key) => inBase58(key, base58);
const ofTon: Write = (key) => {
  const told = [0x51, 0, ...key];
  let sum = 0;
  for (const byte of told) {
    sum ^= byte << 8;
    for (let bit = 0; bit < 8; bit++) sum = ((sum << 1) ^ (sum & 0x8000 ? 0x1021 : 0)) & 0xffff;
  }
  return Buffer.from([...told, sum >> 8, sum & 255]).toString('base64url');
};
/** A chain whose apps don't look for slips here. */
const lettersOf =
  (start: string, letters: string, length: number): Write =>
  (key) =>
    start +
    [...createHash('sha512').update(key).digest()]
      .slice(0, length)
      .map((byte) => letters[byte % letters.length])
      .join('');

const chain = (
  name: string,
  confirmations: number,
  write: Write,
  pattern: string,
  { hasMemo = false } = {},
): Chain => ({
  name,
  confirmations,
  pattern,
  hasMemo,
  addressFor: (owner) => write(sha256(Buffer.from(`${name} ${hasMemo ? 'all' : owner}`))),
});

const anyHex = '^0x[0-9a-fA-F]{40}$';

export const chains = {
  BTC: chain('BTC', 2, hashed(0), `^(bc1[${bech32}]{39,59}|[13][${base58}]{25,34})$`),
  ERC20: chain('ERC20', 12, inHex, anyHex),
  BEP20: chain('BEP20', 6, inHex, anyHex),
  ARBITRUM: chain('ARBITRUM', 6, inHex, anyHex),
  TRC20: chain('TRC20', 5, hashed(0x41), `^T[${base58}]{33}$`),
  SOL: chain('SOL', 3, bare, `^[${base58}]{32,44}$`),
  XRP: chain('XRP', 2, hashed(0, rippleBase58), `^r[${base58}]{24,34}$`, { hasMemo: true }),
  TON: chain('TON', 2, ofTon, '^[UE]Q[A-Za-z0-9_\\-]{46}$', { hasMemo: true }),
  DOGE: chain('DOGE', 6, hashed(0x1e), `^D[${base58}]{33}$`),
  LTC: chain('LTC', 4, hashed(0x30), `^(ltc1[${bech32}]{39,59}|[LM3][${base58}]{26,33})$`),
  ADA: chain('ADA', 6, lettersOf('addr1q', bech32, 60), `^addr1[${bech32}]{53,98}$`),
  AVAX: chain('AVAX', 4, inHex, anyHex),
  DOT: chain('DOT', 4, lettersOf('1', base58, 47), `^1[${base58}]{46,47}$`),
} satisfies Record<string, Chain>;
export type ChainName = keyof typeof chains;

/** What tells a user apart where an address is shared. */
export const memoFor = (userId: string): string => String(BigInt(userId) * 7n + 100_000n);
