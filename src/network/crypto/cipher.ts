import { cbc } from '@noble/ciphers/aes.js';
import { bytesToUtf8, utf8ToBytes } from '@noble/ciphers/utils.js';

/** Decrypts a Base64 text with AES-CBC. `key` and `iv` are plain texts: their characters are the bytes. */
export const aesDecrypt = (key: string, iv: string, text: string): string => {
  const bytes = Uint8Array.from(atob(text), (letter) => letter.charCodeAt(0));
  return bytesToUtf8(cbc(utf8ToBytes(key), utf8ToBytes(iv)).decrypt(bytes));
};
