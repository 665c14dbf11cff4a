import { type AccountEntry, areaCodeOf } from '@/account/screens/sign/accountEntry';
import type { StepAnswer } from '@/account/verification/StepRequest';
import { DataReportTool } from '@/base/report/DataReportTool';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';

/** How a code was sent to a phone. */
export type PhoneCodeMethod = 'sms' | 'voice';

/** Reports whether verification codes reach new users, by country. */
export const reportPhoneCode = (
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

/** Undefined if the answer contains no phone code. */
export const phoneCodeMethodOf = ({ sms_code, voice_code }: StepAnswer): PhoneCodeMethod | undefined => {
  if (voice_code) return 'voice';
  return sms_code ? 'sms' : undefined;
};

/** The server's message about a rejected phone code contains how it was sent, such as "type=sms". */
export const rejectedCodeMethod = (message: string): PhoneCodeMethod | undefined => {
  const [, method] = /type=(sms|voice)/.exec(message) ?? [];
  return method === 'sms' || method === 'voice' ? method : undefined;
};
