import { DataReportTool } from '@/base/report/DataReportTool';
import { LocalStorage } from '@/base/store/LocalStorage';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { Constants } from '@/platform/build/constants';

interface SignUpQuit {
  /** "2" after a failed captcha. */
  human_verify?: '2';
  /** Number of codes sent before the latest one. */
  get_code?: string;
  /** "1" if the user has switched between SMS and voice call. */
  change_verify?: '1';
}

/** Collected during a sign-up, and reported if the user cancels it. */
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

const reportStep = (step: string, params?: Record<string, string>) => {
  LocalStorage.get(key).subscribe({ next: (sid) => send(step, sid || createSid(), params), error: () => {} });
};

/** Reports the progress of sign-ups. Each visit of the sign-up page has its own id. */
export const SignUpStatistics = {
  signUpPage: () => send('register_page', createSid()),
  pickType: (accountType: string) => reportStep('options', { accountType }),
  signUpConfirm: () => reportStep('register_next'),
  verifyPage: () => reportStep('code_page'),
  setPassword: () => reportStep('password_page'),
  passwordConfirm: () => reportStep('password_next'),
  signUpSuccess: () => reportStep('success'),
  /** `step` contains the code and the message of the error. */
  signUpFailed: (step: string) => reportStep(step),
};
