import { xchacha20poly1305 } from '@noble/ciphers/chacha.js';
import { bytesToUtf8, managedNonce, randomBytes, utf8ToBytes } from '@noble/ciphers/utils.js';
import { hmac } from '@noble/hashes/hmac.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js';
import type { UserCipher } from './userCipher';

/** Makes each guess of a secret cost some milliseconds. */
const iterations = 100_000;
/** Bytes of two keys: one for names, one for values. */
const keyLength = 64;

/** For guests, and for pages without encryption: their values can't be read after the page was closed. */
const temporaryKeys = randomBytes(keyLength);

const deriveKeys = async (secret: string): Promise<Uint8Array> => {
  const { subtle } = crypto;
  const source = await subtle.importKey('raw', utf8ToBytes(secret), 'PBKDF2', false, ['deriveBits']);
  const derivation = { name: 'PBKDF2', hash: 'SHA-256', salt: utf8ToBytes('pending changes'), iterations };
  return new Uint8Array(await subtle.deriveBits(derivation, source, keyLength * 8));
};

/**
 * Encrypts what the browser stores for a user, such as requests without a response and the receivers of withdrawals. Browsers may
 * be shared, so the next user must neither read these values nor recognise them by their names. All keys follow from `secret`,
 * which the servers only return to the signed-in user, so nothing in the browser can decrypt the values afterwards.
 */
export const createUserCipher = async (secret: string | undefined): Promise<UserCipher> => {
  // Fails on pages that weren't loaded over HTTPS.
  const keys = secret ? await deriveKeys(secret).catch(() => temporaryKeys) : temporaryKeys;
  const nameKey = keys.subarray(0, keyLength / 2);
  const cipher = managedNonce(xchacha20poly1305)(keys.subarray(keyLength / 2));
  return {
    keyOf: (name) => bytesToHex(hmac(sha256, nameKey, utf8ToBytes(name))),
    encrypt: (text) => bytesToHex(cipher.encrypt(utf8ToBytes(text))),
    decrypt: (text) => {
      try {
        return bytesToUtf8(cipher.decrypt(hexToBytes(text)));
      } catch {
        return undefined;
      }
    },
  };
};
