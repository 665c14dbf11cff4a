import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { DataReportTool } from '@/network/report/DataReportTool';
import { LocalStorage } from '@/network/store/LocalStorage';
import { Constants } from '@/platform/build/constants';

interface SignUpQuit {
  /** "2" after a check whether a person is at work has failed. */
  human_verify?: '2';
  /** How many codes had been sent before the latest one. */
  get_code?: string;
  /** "1" once the user has had the code sent in another way. */
  change_verify?: '1';
}

/** What happened on the way to a new account, told when the user gives up. */
export const SignUpLogParams: { sign_up_quit: SignUpQuit } = { sign_up_quit: {} };

const key = 'KEY_SIGNUP_STATISTICS';
const channels = [DATA_REPORT_CHANNEL.enumFirebase];

const createSid = () => {
  const sid = `${Constants.deviceId}${Date.now()}`;
  LocalStorage.set(key, sid);
  return sid;
};

const send = (step: string, sid: string, params?: Record<string, string>) =>
  DataReportTool.reportEvent('velkor_register_data_report', channels, { step, sid, ...params });

const tell = (step: string, params?: Record<string, string>) => {
  LocalStorage.get(key).subscribe({ next: (sid) => send(step, sid || createSid(), params), error: () => {} });
};

/** Where new users turn back. Each visit of the sign-up page counts by itself. */
export const SignUpStatistics = {
  signUpPage: () => send('register_page', createSid()),
  pickType: (accountType: string) => tell('options', { accountType }),
  signUpConfirm: () => tell('register_next'),
  verifyPage: () => tell('code_page'),
  setPassword: () => tell('password_page'),
  passwordConfirm: () => tell('password_next'),
  signUpSuccess: () => tell('success'),
  signUpFailed: (step: string) => tell(step),
};
