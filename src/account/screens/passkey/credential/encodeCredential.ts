import { base64OfText } from '@/account/risk/base64OfText';

/** Converts Base64 to Base64URL. */
export const encodeToBase64Url = (text: string): string =>
  text.replaceAll('+', '-').replaceAll('/', '_').replaceAll('=', '');

/** Converts Base64URL to Base64, and adds the padding. */
export const decodeFromBase64Url = (text: string): string => {
  const base64 = text.replaceAll('-', '+').replaceAll('_', '/');
  return base64.padEnd(Math.ceil(base64.length / 4) * 4, '=');
};

/** Encodes a credential for the servers: as JSON, whose Base64 fields are converted to Base64URL, and then as Base64. */
export const encodeCredential = (credential: object): string =>
  base64OfText(encodeToBase64Url(JSON.stringify({ ...credential, type: 'public-key' })));
