import type { Translate } from '@/base/texts/translate';
import { plainTextOf, readFailure } from './accountFailure';

/** Why the code on another device's screen did not sign it in. */
export const parseQRLoginError = (translate: Translate, failure: unknown): string => {
  const plain = plainTextOf(failure);
  if (plain !== undefined) return plain;
  const { code, message } = readFailure(failure);
  if (code === -100620 || code === -100630) return translate('scan_login_qr_code_invalid_1');
  if (code === -100621) return translate('scan_login_qr_code_expired');
  return `${code}: ${message}`;
};
