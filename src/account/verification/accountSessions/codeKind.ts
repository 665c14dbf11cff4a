import { AccountType } from '../../client/AccountType';
import { VerifyType } from '../vocabulary/VerifyType';

/** The kind of code that an account gets, told by its text: an "@" makes it an e-mail address, unless it comes first. */
export const codeKindOf = (account: string) =>
  account.includes('@', 1) ? VerifyType.email_code : VerifyType.sms_code;

export const codeKindOfType = (accountType: string) =>
  accountType === AccountType.email ? VerifyType.email_code : VerifyType.sms_code;
