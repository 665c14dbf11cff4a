import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';

/** MD5 as a hexadecimal text. For checksums only, never for secrets. */
export const md5Encrypt = (text: string): string => bytesToHex(md5(utf8ToBytes(text)));
