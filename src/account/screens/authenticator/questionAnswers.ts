import { stringEnum } from '@/network/stringEnum';

/** Other ways to contact the user. */
export const ContactType = stringEnum('Telegram', 'Twitter', 'Line', 'FaceBook', 'KakaoTalk', 'Others');
export type ContactType = keyof typeof ContactType;

/** Unix seconds. */
export interface Period {
  start: number;
  end: number;
}

/** Answers that show that the account belongs to the user. */
export interface ResetAnswers {
  /** When the user signed up. */
  period?: Period;
  nickname: string;
  /** Type of product that the user has traded, or "none". */
  product?: string;
  coin: string;
  /** The user's id at the identity service, from the email about the identity check. */
  applicantId: string;
  contactType?: ContactType;
  otherContactType: string;
  contactAccount: string;
}

/** Whether the user has answered at least one question, which is sufficient. */
export const hasAnswer = (answers: ResetAnswers): boolean => {
  const { period, nickname, product, coin, applicantId, contactType } = answers;
  const hasProduct = product === 'none' || Boolean(product && coin);
  return Boolean(period || nickname || hasProduct || applicantId || contactType);
};

/** Answers of users without a nickname. They are sent as an empty text. */
const noNicknameAnswers = new Set(['NO', 'No', 'no', '無', '无', 'None', 'none', 'NONE', '없음']);

const symbolOf = ({ product, coin }: ResetAnswers) => {
  if (product === 'none') return 'none';
  return product && coin && `${product}:${coin}`;
};

/** Converts the answers to the format of the account service. Omits unanswered questions. */
export const createQuestions = (account: string, answers: ResetAnswers): string => {
  const { period, nickname, applicantId, contactType, otherContactType, contactAccount } = answers;
  const contact = contactType === ContactType.Others && otherContactType ? otherContactType : contactType;
  const questionsWithAnswers: [question: string, answer: string | undefined][] = [
    ['registrationtime', period && `${period.start}_${period.end}`],
    ['nickname', nickname || undefined],
    ['symbol', symbolOf(answers) || undefined],
    ['applicantId', applicantId || undefined],
    ['contactType', contact],
    ['contactAccount', (contactType && contactAccount) || undefined],
  ];
  const records = questionsWithAnswers.flatMap(([question, answer]) => {
    if (answer === undefined) return [];
    return [{ question, answer: question === 'nickname' && noNicknameAnswers.has(answer) ? '' : answer }];
  });
  return JSON.stringify([{ question: 'account', answer: account }, ...records]);
};

const periodYears = 5;

/** Half years are counted from the year 0, in the device's time zone. */
const halfYearStart = (halfYear: number) =>
  new Date(Math.floor(halfYear / 2), (halfYear % 2) * 6).getTime() / 1000;

/**
 * Periods in which the user may have signed up: the half-years of the last five years, and an open-ended period before and after
 * them. The form shows only the months of `start` and `end`, so some times are a second earlier, in the month before.
 */
export const registrationPeriods = (now: number): Period[] => {
  const date = new Date(now);
  const currentHalf = date.getFullYear() * 2 + Math.floor(date.getMonth() / 6);
  const firstHalfYear = currentHalf - periodYears * 2;
  const halfYears = Array.from({ length: currentHalf - firstHalfYear }, (_, index) => firstHalfYear + index);
  return [
    // Shown as "Before 2020/07".
    { start: 0, end: halfYearStart(firstHalfYear) },
    // Shown as "2020/07 ~ 2020/12".
    ...halfYears.map((halfYear) => ({
      start: halfYearStart(halfYear),
      end: halfYearStart(halfYear + 1) - 1,
    })),
    // Shown as "After 2025/06".
    { start: halfYearStart(currentHalf) - 1, end: Math.floor(now / 1000) },
  ];
};
