import { parseTradeError } from '@/base/error/parseTradeError';
import { $st } from '@/base/texts/translate';
import { formatterToString } from '@/component/toast/formatterToString';
import { errorCodeOf } from '@/network/request/errorCodeOf';

// Reasons why the user's order for a dual investment failed.

/** The rate of the product has changed. */
export const isRateOutdated = (error: unknown) => errorCodeOf(error) === '40600200';

const unavailableCodes: ReadonlySet<string> = new Set(['40600100', '40300100']);
/** The product is no longer offered, or can't take the amount. */
export const isProductUnavailable = (error: unknown) => unavailableCodes.has(errorCodeOf(error));

const missingYieldCode = 'NO_PRICE';
/** The yield of the product has changed, and the app couldn't load the new one. */
export const missingYieldError = { code: missingYieldCode };

/** Error text for a failed investment. */
export const DCFMTradingFormatterInvestError = (error: unknown): string => {
  if (errorCodeOf(error) === missingYieldCode) return $st('network_error_retry_later');
  // `parseTradeError` creates a text id from the error code. If there is no such text, it expects the id itself.
  const knownText = parseTradeError(error, (id) => $st(id, undefined, id));
  return knownText ?? formatterToString(error);
};
