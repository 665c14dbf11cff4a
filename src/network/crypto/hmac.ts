import { hmac as hmacOf } from '@noble/hashes/hmac.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { utf8ToBytes } from '@noble/hashes/utils.js';

/** HMAC-SHA256 of a text, as Base64. */
export const hmac = (text: string, secret: string): string =>
  btoa(String.fromCharCode(...hmacOf(sha256, utf8ToBytes(secret), utf8ToBytes(text))));
