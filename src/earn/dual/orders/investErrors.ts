import { $st } from '@/base/texts/translate';
import { ParseErrorUtils } from '@/bot/errors/ParseErrorUtils';
import { formatterToString } from '@/component/link/formatterToString';
import { isRecord } from '@/network/values';

// Why money was not invested.

const codeOf = (error: unknown): string => (isRecord(error) && error.code ? String(error.code) : '');

/** The product pays something else by now. */
export const isRequoted = (error: unknown) => codeOf(error) === '40600200';

const gone: ReadonlySet<string> = new Set(['40600100', '40300100']);
export const isGone = (error: unknown) => gone.has(codeOf(error));

const unreadPrice = 'NO_PRICE';
/** What the product pays by now can't be read. */
export const noPrice = { code: unreadPrice };

const texts = {
  [unreadPrice]: 'network_error_retry_later',
  40600100: 'trade_error_params_out_of_date',
  40300100: 'trade_error_DCFM_quota_not_enough',
  40400500: 'trade_error_product_out_of_date',
  40300940: 'trade_error_DCFM_need_bind_email',
  50020299: 'not_enough_balance',
  40021108: 'ordering_none_available_code_40021108',
} as const;
const hasText = (code: string): code is `${keyof typeof texts}` => code in texts;

export const DCFMTradingFormatterInvestError = (error: unknown): string => {
  const code = codeOf(error);
  if (hasText(code)) return $st(texts[code]);
  const known = ParseErrorUtils.parseTradeError(error, (id, values) => $st(id, values, id));
  return known ?? formatterToString(error);
};
