import type { Translate } from '@/base/texts/translate';
import { formatterToString } from '@/component/toast/formatterToString';
import { errorCodeOf } from '@/network/request/errorCodeOf';

/** Whether the issuer rejected a field of the form. */
const isFieldError = (code: number) => code >= 511_030 && code <= 511_100;

/** Error text for a rejected application. For unknown codes, it is the service's own message. */
export const createCardError = (st: Translate, error: unknown): string => {
  const code = Number(errorCodeOf(error));
  if (isFieldError(code)) return st('create_visa_failed_reason_fields', { code });
  return formatterToString(error) || st('create_visa_failed_desc');
};
