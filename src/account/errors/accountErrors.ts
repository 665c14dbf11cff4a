import { isTimeOutError } from './accountFailure';
import { AccountCode, isEmail, isPhoneNumber, isVerifyCode } from './inputChecks';
import { LOCK_ACCOUNT_STR, parseChanceError } from './parseChanceError';
import { parseErrorTips } from './parseErrorTips';
import { parseInviteError } from './parseInviteError';
import { parseKYCLevelTwoReason } from './parseKYCLevelTwoReason';
import { parseQRLoginError } from './parseQRLoginError';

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
