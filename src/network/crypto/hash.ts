import { hmac as hmacOf } from '@noble/hashes/hmac.js';
import { md5 } from '@noble/hashes/legacy.js';
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

/** HMAC-SHA256 of a text, as Base64. */
export const hmac = (text: string, secret: string): string =>
  btoa(String.fromCharCode(...hmacOf(sha256, utf8ToBytes(secret), utf8ToBytes(text))));

/** MD5 as hexadecimal text: for check values that servers compare, never for secrets. */
export const md5Encrypt = (text: string): string => bytesToHex(md5(utf8ToBytes(text)));
