import { base64OfText } from '../../risk/base64OfText';
import { encodeToBase64Url } from './base64Url';

/** A passkey's answer as the servers take it: Base64 of its JSON, all of which is written in the way of addresses. */
export const encodeCredential = (credential: object): string =>
  base64OfText(encodeToBase64Url(JSON.stringify({ ...credential, type: 'public-key' })));
