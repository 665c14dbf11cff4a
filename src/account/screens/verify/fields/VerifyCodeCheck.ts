import type { PlainMessageId, Translate } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';
import type { StepAnswer } from '../../../verification/StepRequest';
import { VerifyCodeKey } from '../../../verification/vocabulary/codeFields';

const texts: [field: keyof typeof VerifyCodeKey, text: PlainMessageId][] = [
  ['email_code', 'account_resent_email_code'],
  ['sms_code', 'account_resent_sms_code'],
  ['voice_code', 'account_resent_sms_code'],
];

export const VerifyCodeCheck = {
  /** Whether each code has the id of the message that brought it. The user is told which one to ask for anew. */
  codeIdExistCheck: (answer: StepAnswer, st: Translate): boolean => {
    const missing = texts.find(([field]) => field in answer && !answer[VerifyCodeKey[field]]);
    if (missing) toast(st(missing[1]));
    return !missing;
  },
};
