import { $st } from '@/base/texts/translate';
import { ParseErrorUtils } from '@/bot/errors/ParseErrorUtils';
import { formatterToString } from '@/component/toast/formatterToString';
import { codeOf } from '@/network/request/codeOf';

// Why money was not invested.

/** The product pays something else by now. */
export const isRequoted = (error: unknown) => codeOf(error) === '40600200';

const gone: ReadonlySet<string> = new Set(['40600100', '40300100']);
export const isGone = (error: unknown) => gone.has(codeOf(error));

const unreadPrice = 'NO_PRICE';
/** What the product pays by now can't be read. */
export const noPrice = { code: unreadPrice };

export const DCFMTradingFormatterInvestError = (error: unknown): string => {
  if (codeOf(error) === unreadPrice) return $st('network_error_retry_later');
  const known = ParseErrorUtils.parseTradeError(error, (id, values) => $st(id, values, id));
  return known ?? formatterToString(error);
};
