import type { StepAnswer } from '@/account/verification/StepRequest';
import { VerifyCodeKey } from '@/account/verification/vocabulary/codeFields';
import type { PlainMessageId, Translate } from '@/base/texts/translate';

/** The fields of codes that are sent. */
export type SentCodeField = 'email_code' | 'sms_code';

const sent: [key: keyof typeof VerifyCodeKey, field: SentCodeField, text: PlainMessageId][] = [
  ['email_code', 'email_code', 'account_resent_email_code'],
  ['sms_code', 'sms_code', 'account_resent_sms_code'],
  ['voice_code', 'sms_code', 'account_resent_sms_code'],
];

const withoutId = (answer: StepAnswer) => sent.find(([key]) => key in answer && !answer[VerifyCodeKey[key]]);

export const VerifyCodeCheck = {
  /** Whether each code has the id of the message that brought it. */
  hasCodeIds: (answer: StepAnswer): boolean => withoutId(answer) === undefined,
  /** The same; the user is told at its field which code to ask for anew. */
  codeIdExistCheck: (
    answer: StepAnswer,
    st: Translate,
    tell: (field: SentCodeField, text: string) => void,
  ): boolean => {
    const missing = withoutId(answer);
    if (missing) tell(missing[1], st(missing[2]));
    return !missing;
  },
};
