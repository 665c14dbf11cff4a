import type { Translate } from '@/base/texts/translate';
import { formatterToString } from '@/component/toast/formatterToString';
import { codeOf } from '@/network/request/codeOf';

/** Something in the form that the issuer doesn't take. */
const isAboutFields = (code: number) => code >= 511_030 && code <= 511_100;

/** What to tell of a refused application. Other codes are explained by the service itself. */
export const createCardError = (st: Translate, error: unknown): string => {
  const code = Number(codeOf(error));
  if (isAboutFields(code)) return st('create_visa_failed_reason_fields', { code });
  return formatterToString(error) || st('create_visa_failed_desc');
};
