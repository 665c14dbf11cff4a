import type { StepAnswer } from '@/account/verification/StepRequest';
import { VerifyCodeKey } from '@/account/verification/vocabulary/codeFields';
import type { PlainMessageId, Translate } from '@/base/texts/translate';

// When the server sends a code to the user, it returns an id, which the app submits together with the code. The id is missing if
// the user enters a code before that response arrives, or without having requested one.

/** Fields of codes that are sent to the user. */
export type SentCodeField = 'email_code' | 'sms_code';

const codeFields: [key: keyof typeof VerifyCodeKey, field: SentCodeField, text: PlainMessageId][] = [
  ['email_code', 'email_code', 'account_resent_email_code'],
  ['sms_code', 'sms_code', 'account_resent_sms_code'],
  // Codes by phone call are entered in the field for text messages.
  ['voice_code', 'sms_code', 'account_resent_sms_code'],
];

/** `VerifyCodeKey` maps the field of each code to that of its id. */
const findFieldWithoutId = (answer: StepAnswer) =>
  codeFields.find(([key]) => key in answer && !answer[VerifyCodeKey[key]]);

export const VerifyCodeCheck = {
  /** Whether each code has its id. */
  hasCodeIds: (answer: StepAnswer): boolean => findFieldWithoutId(answer) === undefined,
  /** Like `hasCodeIds`, but also shows at the field without an id that a new code is needed. */
  codeIdExistCheck: (
    answer: StepAnswer,
    st: Translate,
    showError: (field: SentCodeField, text: string) => void,
  ): boolean => {
    const fieldWithoutId = findFieldWithoutId(answer);
    if (!fieldWithoutId) return true;
    const [, field, text] = fieldWithoutId;
    showError(field, st(text));
    return false;
  },
};
