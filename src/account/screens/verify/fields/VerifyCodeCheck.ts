import type { PlainMessageId, Translate } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';
import type { StepAnswer } from '../../../verification/StepRequest';
import { VerifyCodeKey } from '../../../verification/vocabulary/codeFields';

const texts: [field: keyof typeof VerifyCodeKey, text: PlainMessageId][] = [
  ['email_code', 'account_resent_email_code'],
  ['sms_code', 'account_resent_sms_code'],
  ['voice_code', 'account_resent_sms_code'],
];

const withoutId = (answer: StepAnswer) =>
  texts.find(([field]) => field in answer && !answer[VerifyCodeKey[field]]);

export const VerifyCodeCheck = {
  /** Whether each code has the id of the message that brought it. */
  hasCodeIds: (answer: StepAnswer): boolean => withoutId(answer) === undefined,
  /** The same; the user is told which code to ask for anew. */
  codeIdExistCheck: (answer: StepAnswer, st: Translate): boolean => {
    const missing = withoutId(answer);
    if (missing) toast(st(missing[1]));
    return !missing;
  },
};
