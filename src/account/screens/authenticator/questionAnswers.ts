import { ContactType } from './ContactType';

/** A stretch of time, in Unix seconds. */
export interface Period {
  start: number;
  end: number;
}

/** What a user tells of the account, to show that it is theirs. */
export interface ResetAnswers {
  period?: Period;
  nickname: string;
  /** What the user has traded; "none" for nothing. */
  product?: string;
  coin: string;
  applicantId: string;
  contactType?: ContactType;
  otherContactType: string;
  contactAccount: string;
}

const noNickname = new Set(['NO', 'No', 'no', '無', '无', 'None', 'none', 'NONE', '없음']);

const symbolOf = ({ product, coin }: ResetAnswers) => {
  if (product === 'none') return 'none';
  return product && coin && `${product}:${coin}`;
};

/** The answers as the account service compares them. A question that was left out is not among them. */
export const createQuestions = (account: string, answers: ResetAnswers): string => {
  const { period, nickname, applicantId, contactType, otherContactType, contactAccount } = answers;
  const contact = contactType === ContactType.Others && otherContactType ? otherContactType : contactType;
  const given: [question: string, answer: string | undefined][] = [
    ['registrationtime', period && `${period.start}_${period.end}`],
    ['nickname', nickname || undefined],
    ['symbol', symbolOf(answers) || undefined],
    ['applicantId', applicantId || undefined],
    ['contactType', contact],
    ['contactAccount', (contactType && contactAccount) || undefined],
  ];
  const records = given.flatMap(([question, answer]) => {
    if (answer === undefined) return [];
    return [{ question, answer: question === 'nickname' && noNickname.has(answer) ? '' : answer }];
  });
  return JSON.stringify([{ question: 'account', answer: account }, ...records]);
};
