import type { SessionAnswer, SessionHandler, SessionStep } from '@/account/protocol/SessionStep';
import { isRecord } from '@/network/values';
import { demoSignIn } from '../../../sandbox/account/accounts';
import type { HMAccount } from './HMAccount';

interface TestUser {
  /** Base URL of the sandbox. */
  origin: string;
  /** Email address or phone number. */
  account: string;
  /** Used one after the other; the last one repeats. */
  passwords: string[];
  /** Entered before the correct codes. */
  wrongCodes?: string[];
}

/** Answers each step of a session like a user, with codes from the sandbox's mailbox. */
export const answerAsUser = ({ origin, account, passwords, wrongCodes = [] }: TestUser) => {
  const steps: SessionStep[] = [];
  const codeIdByToken: Record<string, unknown> = {};
  const remainingPasswords = [...passwords];
  const remainingWrongCodes = [...wrongCodes];

  /** Requests and reads a code. `type`: "email" or "sms". */
  const answerCode = async (type: string, token: string): Promise<SessionAnswer> => {
    const field = `${type}_code`;
    const url = `${origin}/accountServiceHost/account/send_verification_code`;
    const headers = { Authorization: token, 'Content-Type': 'application/json' };
    const body = JSON.stringify({
      action: 'test',
      language: 'en',
      code_types: [type],
      bzdata: 'device data',
    });
    // After a wrong code, the step is repeated. Its code was already sent then.
    if (!codeIdByToken[token]) {
      const response = await (await fetch(url, { method: 'POST', headers, body })).json();
      if (response.code) throw response;
      codeIdByToken[token] = response.data[`${field}_id`];
    }
    const mails = await fetch(`${origin}/sandbox/mails?to=${encodeURIComponent(account)}`);
    const [latest] = await mails.json();
    return { [field]: remainingWrongCodes.shift() ?? latest.code, [`${field}_id`]: codeIdByToken[token] };
  };

  const answer = async ({ require = [], data }: SessionStep): Promise<SessionAnswer> => {
    const answers: SessionAnswer = {};
    const token = isRecord(data) ? String(data.token) : '';
    for (const credential of require)
      if (credential === 'email_code' || credential === 'sms_code')
        Object.assign(answers, await answerCode(credential.replace('_code', ''), token));
      else if (credential === 'verify_otp') {
        const response = await fetch(
          `${origin}/sandbox/authenticator?account=${encodeURIComponent(account)}`,
        );
        answers.verify_otp = remainingWrongCodes.shift() ?? (await response.json()).code;
      } else if (credential === 'questions')
        // One right answer is enough: the demo user's nickname.
        answers.questions = JSON.stringify([{ question: 'nickname', answer: 'Demo' }]);
      // `verify_password` and `password_secret`: the client derives them from the password.
      else
        answers.password = remainingPasswords.length > 1 ? remainingPasswords.shift() : remainingPasswords[0];
    return answers;
  };

  const handler: SessionHandler = (step, done, fail) => {
    steps.push(step);
    answer(step).then(done, fail);
  };
  /** `steps` lists all steps that the service has requested. */
  return { handler, steps };
};

/** Signs in the sandbox's demo user. */
export const signInAsDemo = (client: HMAccount, origin: string) => {
  const { account, password } = demoSignIn;
  return client.login({ account }, answerAsUser({ origin, account, passwords: [password] }).handler);
};
