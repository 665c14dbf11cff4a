import { named } from '@/network/named';

/** Where else a user can be reached. */
export const ContactType = named('Telegram', 'Twitter', 'Line', 'FaceBook', 'KakaoTalk', 'Others');
export type ContactType = keyof typeof ContactType;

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

const years = 5;

/** In the user's own time, in which the periods are shown. Half years are counted from the year 0. */
const startOf = (half: number) => new Date(Math.floor(half / 2), (half % 2) * 6).getTime() / 1000;

/**
 * Half years until now, between all the time before them and what is left of the current one. Their names tell only
 * months, so each ends within its last one: "2025/07 ~ 2025/12", and then "After 2025/12".
 */
export const registrationPeriods = (now: number): Period[] => {
  const date = new Date(now);
  const currentHalf = date.getFullYear() * 2 + Math.floor(date.getMonth() / 6);
  const first = currentHalf - years * 2;
  const halves = Array.from({ length: currentHalf - first }, (_, index) => first + index);
  return [
    { start: 0, end: startOf(first) },
    ...halves.map((half) => ({ start: startOf(half), end: startOf(half + 1) - 1 })),
    { start: startOf(currentHalf) - 1, end: Math.floor(now / 1000) },
  ];
};
