import { cfb } from '@noble/ciphers/aes.js';

const ivLength = 16;

/** Encrypts a file. `iv`: 16 new random bytes for each file. The result starts with them, as the service expects. */
export const encryptFile = (plainBytes: Uint8Array, key: Uint8Array, iv: Uint8Array): Uint8Array => {
  const bytes = new Uint8Array(ivLength + plainBytes.length);
  bytes.set(iv);
  bytes.set(cfb(key, iv).encrypt(plainBytes), ivLength);
  return bytes;
};

export const decryptFile = (bytes: Uint8Array, key: Uint8Array): Uint8Array => {
  if (bytes.length < ivLength) throw new RangeError('The file is cut off');
  return cfb(key, bytes.slice(0, ivLength)).decrypt(bytes.slice(ivLength));
};
