import { readFailure } from '@/account/errors/accountFailure';
import { type AccountEntry, areaCodeOf, isPhoneEntry } from '@/account/screens/sign/accountEntry';
import type { AccountInfo } from '@/account/state/accountInfo';
import type { StepAnswer } from '@/account/verification/StepRequest';
import { DataReportTool } from '@/base/report/DataReportTool';
import { report } from '@/network/report/analytics';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { SignUpStatistics } from './SignUpStatistics';

/** How a code was sent to a phone. */
type PhoneCodeMethod = 'sms' | 'voice';

/** Data of a sign-up for analytics. */
export interface ReportedSignUp {
  entry: AccountEntry;
  /** Empty if the user has entered none. */
  referralCode: string;
  /** The address was accepted, and the user is entering a code or password. */
  hasLeftForm: boolean;
  /** How the last entered phone code was sent. Undefined for email addresses. */
  phoneCodeMethod?: PhoneCodeMethod;
}

/** Undefined if the answer contains no phone code. */
export const phoneCodeMethodOf = ({ sms_code, voice_code }: StepAnswer): PhoneCodeMethod | undefined => {
  if (voice_code) return 'voice';
  return sms_code ? 'sms' : undefined;
};

/** The server's message about a rejected phone code contains how it was sent, such as "type=sms". */
const rejectedCodeMethod = (message: string): PhoneCodeMethod | undefined => {
  const [, method] = /type=(sms|voice)/.exec(message) ?? [];
  return method === 'sms' || method === 'voice' ? method : undefined;
};

/** Reports whether verification codes reach new users, by country. */
const reportPhoneCode = (
  entry: AccountEntry,
  method: PhoneCodeMethod,
  { isAccepted }: { isAccepted: boolean },
) =>
  DataReportTool.reportEvent('velkor_phone_verify_result', [DATA_REPORT_CHANNEL.enumFirebase], {
    action: 'signUp',
    value1: areaCodeOf(entry),
    value2: method,
    value3: isAccepted ? '1' : '0',
  });

export const reportNewAccount = (
  account: AccountInfo,
  { entry, referralCode, phoneCodeMethod }: ReportedSignUp,
) => {
  DataReportTool.reportUserSignUp(account, referralCode);
  if (phoneCodeMethod) reportPhoneCode(entry, phoneCodeMethod, { isAccepted: true });
  report('user_signup', {
    accountType: account.accounts?.[0]?.account_type ?? '',
    sign_up_device: 'app',
    sign_at_referral_code: referralCode,
  });
};

/** `exception` is the name of the error, such as "ip_restriction". */
export const reportFailedSignUp = (
  failure: unknown,
  exception: string,
  { entry, hasLeftForm }: ReportedSignUp,
) => {
  const { code, message } = readFailure(failure);
  const method = rejectedCodeMethod(message);
  const isPhone = isPhoneEntry(entry);
  if (isPhone && method) reportPhoneCode(entry, method, { isAccepted: false });
  SignUpStatistics.signUpFailed(`${code}${message}`);
  if (!hasLeftForm)
    report('sign_up_next_step_click2', {
      value: isPhone ? 'phone' : 'email',
      click_result: 'reject',
      exception,
    });
};
