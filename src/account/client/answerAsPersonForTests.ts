import type { SessionAnswer, SessionHandler, SessionStep } from '@/account/protocol/SessionStep';
import { isRecord } from '@/network/values';
import { demoSignIn } from '../../../sandbox/account/accounts';
import type { HMAccount } from './HMAccount';

interface Person {
  /** Where the sandbox answers. */
  origin: string;
  account: string;
  /** Several ones are typed in turn, the last one from then on. */
  passwords: string[];
  /** Typed before the right codes. */
  wrongCodes?: string[];
}

/** For tests: answers each step as a person does, with codes out of the sandbox's mail box. */
export const answerAsPerson = ({ origin, account, passwords, wrongCodes = [] }: Person) => {
  const steps: SessionStep[] = [];
  const ids: Record<string, unknown> = {};
  const typed = [...passwords];
  const mistakes = [...wrongCodes];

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
    if (!ids[token]) {
      const reply = await (await fetch(url, { method: 'POST', headers, body })).json();
      if (reply.code) throw reply;
      ids[token] = reply.data[`${field}_id`];
    }
    const mails = await fetch(`${origin}/sandbox/mails?to=${encodeURIComponent(account)}`);
    const [latest] = await mails.json();
    return { [field]: mistakes.shift() ?? latest.code, [`${field}_id`]: ids[token] };
  };

  const answer = async ({ require = [], data }: SessionStep): Promise<SessionAnswer> => {
    const answers: SessionAnswer = {};
    const token = isRecord(data) ? String(data.token) : '';
    for (const kind of require)
      if (kind === 'email_code' || kind === 'sms_code')
        Object.assign(answers, await answerCode(kind.replace('_code', ''), token));
      else if (kind === 'verify_otp') {
        const reply = await fetch(`${origin}/sandbox/authenticator?account=${encodeURIComponent(account)}`);
        answers.verify_otp = mistakes.shift() ?? (await reply.json()).code;
      } else if (kind === 'questions')
        answers.questions = JSON.stringify([{ question: 'nickname', answer: 'Demo' }]);
      else answers.password = typed.length > 1 ? typed.shift() : typed[0];
    return answers;
  };

  const handler: SessionHandler = (step, done, fail) => {
    steps.push(step);
    answer(step).then(done, fail);
  };
  /** `steps` tells what the service has asked for. */
  return { handler, steps };
};

/** For tests: signs the sandbox's demo user in, as they do it themselves. */
export const signInAsDemo = (client: HMAccount, origin: string) => {
  const { account, password } = demoSignIn;
  return client.login({ account }, answerAsPerson({ origin, account, passwords: [password] }).handler);
};
