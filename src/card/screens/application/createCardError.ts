import type { Translate } from '@/base/texts/translate';
import { formatterToString } from '@/component/link/formatterToString';
import { isRecord } from '@/network/values';

/** Why an application is refused, as far as the app has words for it. */
const PAY_CARD_CREATE_ERR_CODES = [
  512_001, 512_002, 512_004, 512_005, 512_006, 512_007, 512_008, 511_016, 511_012, 513_001, 513_003,
] as const;
/** Something in the form that the issuer doesn't take. */
const isAboutFields = (code: number) => code >= 511_030 && code <= 511_100;

/** What to tell of a refused application. */
export const createCardError = (st: Translate, error: unknown): string => {
  const code = isRecord(error) ? Number(error.code) : Number.NaN;
  const known = PAY_CARD_CREATE_ERR_CODES.find((one) => one === code);
  if (known) return st(`create_visa_failed_reason_${known}`);
  if (isAboutFields(code)) return st('create_visa_failed_reason_fields', { code });
  return formatterToString(error) || st('create_visa_failed_desc');
};
