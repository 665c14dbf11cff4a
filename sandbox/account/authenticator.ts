// Simulates the codes of authenticator apps.

import { createHmac, randomBytes } from 'node:crypto';

const base32Letters = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ234567';

/** Creates a base32 secret for authenticator apps. */
export const createOtpSecret = (): string =>
  Array.from(randomBytes(32), (byte) => base32Letters[byte % 32]).join('');

const bytesOf = (secret: string) => {
  const bits = [...secret]
    .map((letter) => base32Letters.indexOf(letter).toString(2).padStart(5, '0'))
    .join('');
  return Buffer.from((bits.match(/.{8}/g) ?? []).map((byte) => Number.parseInt(byte, 2)));
};

/** Calculates the code as defined by RFC 6238. `window` counts the periods of 30 seconds since 1970. */
const codeOfWindow = (secret: string, window: number) => {
  const counter = Buffer.alloc(8);
  counter.writeBigUInt64BE(BigInt(window));
  const hash = createHmac('sha1', bytesOf(secret)).update(counter).digest();
  const offset = hash.readUInt8(hash.length - 1) & 15;
  return String((hash.readUInt32BE(offset) & 0x7fffffff) % 1_000_000).padStart(6, '0');
};

/** Code for a time in milliseconds. */
export const authenticatorCode = (secret: string, time: number): string =>
  codeOfWindow(secret, Math.floor(time / 30_000));

/** Allows clock differences of 30 seconds. */
export const isAuthenticatorCode = (secret: string, code: unknown, time: number): boolean =>
  [-30_000, 0, 30_000].some((shift) => authenticatorCode(secret, time + shift) === code);
