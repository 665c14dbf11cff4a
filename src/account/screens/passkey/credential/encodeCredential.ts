import { base64OfText } from '@/account/risk/base64OfText';

/** Base64 as addresses and passkeys write it. */
export const encodeToBase64Url = (text: string): string =>
  text.replaceAll('+', '-').replaceAll('/', '_').replaceAll('=', '');

export const decodeFromBase64Url = (text: string): string => {
  const plain = text.replaceAll('-', '+').replaceAll('_', '/');
  return plain.padEnd(Math.ceil(plain.length / 4) * 4, '=');
};

/** A passkey's answer as the servers take it: Base64 of its JSON, all of which is written in the way of addresses. */
export const encodeCredential = (credential: object): string =>
  base64OfText(encodeToBase64Url(JSON.stringify({ ...credential, type: 'public-key' })));
