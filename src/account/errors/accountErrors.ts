import type { Translate } from '@/base/texts/translate';
import { isTimeOutError, plainTextOf, readFailure } from './accountFailure';
import { AccountCode, isEmail, isPhoneNumber, isVerifyCode } from './inputChecks';
import { LOCK_ACCOUNT_STR, parseChanceError } from './parseChanceError';
import { parseErrorTips } from './parseErrorTips';
import { parseInviteError } from './parseInviteError';

/** The weightiest reason first. */
const reasons = [
  'DUPLICATE',
  'WRONG_USER_REGION',
  'AGE_REQUIREMENT_MISMATCH',
  'SELFIE_MISMATCH',
  'BLACKLIST',
] as const;

/** Why the identity check was not passed. */
const parseKYCLevelTwoReason = (translate: Translate, given: string[] = []): string => {
  const reason = reasons.find((name) => given.includes(name));
  return translate(reason ? `kyc_final_reject_${reason}` : 'kyc_level_one_reject_reason');
};

/** Why the code on another device's screen did not sign it in. */
const parseQRLoginError = (translate: Translate, failure: unknown): string => {
  const plain = plainTextOf(failure);
  if (plain !== undefined) return plain;
  const { code, message } = readFailure(failure);
  if (code === -100620 || code === -100630) return translate('scan_login_qr_code_invalid_1');
  if (code === -100621) return translate('scan_login_qr_code_expired');
  return Number.isNaN(code) ? message : `${code}: ${message}`;
};

/** The texts of account failures and the checks of what users type, for whoever holds the account. */
export const accountErrors = {
  AccountCode,
  LOCK_ACCOUNT_STR,
  isEmail,
  isPhoneNumber,
  isTimeOutError,
  isVerifyCode,
  parseChanceError,
  parseErrorTips,
  parseInviteError,
  parseKYCLevelTwoReason,
  parseQRLoginError,
};
