import type { Translate } from '@/base/texts/translate';
import { isTimeOutError, primitiveErrorText, readFailure } from './accountFailure';
import { AccountCode, isEmail, isPhoneNumber, isVerifyCode } from './inputChecks';
import { LOCK_ACCOUNT_STR, parseChanceError } from './parseChanceError';
import { parseErrorTips } from './parseErrorTips';
import { parseInviteError } from './parseInviteError';

/** In order of importance: only the first match is shown. */
const reasons = [
  'DUPLICATE',
  'WRONG_USER_REGION',
  'AGE_REQUIREMENT_MISMATCH',
  'SELFIE_MISMATCH',
  'BLACKLIST',
] as const;

/** Explains why identity verification failed. */
const parseKYCLevelTwoReason = (translate: Translate, receivedReasons: string[] = []): string => {
  const reason = reasons.find((name) => receivedReasons.includes(name));
  // Despite its id, the general text is for level 2, too.
  return translate(reason ? `kyc_final_reject_${reason}` : 'kyc_level_one_reject_reason');
};

/** Explains why scanning a sign-in code of another device failed. */
const parseQRLoginError = (translate: Translate, failure: unknown): string => {
  const primitiveText = primitiveErrorText(failure);
  if (primitiveText !== undefined) return primitiveText;
  const { code, message } = readFailure(failure);
  if (code === -100620 || code === -100630) return translate('scan_login_qr_code_invalid_1');
  if (code === -100621) return translate('scan_login_qr_code_expired');
  return Number.isNaN(code) ? message : `${code}: ${message}`;
};

/** Error texts and input validation of the account area. `parseChanceError` adds the remaining attempts to `parseErrorTips`. */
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
