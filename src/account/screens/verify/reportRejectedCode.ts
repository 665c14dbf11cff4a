import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { DataReportTool } from '@/base/report/DataReportTool';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { toText } from '@/network/values';

const channels = [DATA_REPORT_CHANNEL.enumFirebase];

interface RejectedCode {
  failure: unknown;
  action: VerifyCodeAction;
  /** The user could choose between types of codes. */
  hasChoice: boolean;
  /** The step requires a code by SMS or voice call. */
  hasSms: boolean;
  areaCode?: string;
}

/** Reports rejected codes by type. */
export const reportRejectedCode = ({ failure, action, hasChoice, hasSms, areaCode = '' }: RejectedCode) => {
  // The server's message contains the type of the rejected code, such as "type=sms".
  const text = toText(failure);
  const isSignIn = action === VerifyCodeAction.login;
  if (isSignIn && hasChoice)
    DataReportTool.reportEvent('login_verify_mode_switch', channels, {
      type: text.includes('type=otp') ? 'google' : 'sms_code',
      verify_result: 'failed',
    });
  if (hasSms && (isSignIn || action === VerifyCodeAction.accountBind))
    DataReportTool.reportEvent('velkor_phone_verify_result', channels, {
      action: isSignIn ? 'signIn' : 'bind',
      value1: areaCode,
      value2: text.includes('type=sms') ? 'sms' : 'voice',
      // "0" is a rejected code, "1" an accepted one.
      value3: '0',
    });
};
