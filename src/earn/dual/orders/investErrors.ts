import { parseTradeError } from '@/base/error/parseTradeError';
import { $st } from '@/base/texts/translate';
import { formatterToString } from '@/component/toast/formatterToString';
import { errorCodeOf } from '@/network/request/errorCodeOf';

// Reasons why an investment failed.

/** The rate of the product has changed. */
export const isRateOutdated = (error: unknown) => errorCodeOf(error) === '40600200';

const unavailableCodes: ReadonlySet<string> = new Set(['40600100', '40300100']);
/** The product is no longer offered, or can't take the amount. */
export const isProductUnavailable = (error: unknown) => unavailableCodes.has(errorCodeOf(error));

const missingPriceCode = 'NO_PRICE';
/** The current yield of the product can't be read: the server calls it a price. */
export const missingPriceError = { code: missingPriceCode };

/** Error text for a failed investment. */
export const DCFMTradingFormatterInvestError = (error: unknown): string => {
  if (errorCodeOf(error) === missingPriceCode) return $st('network_error_retry_later');
  // The ids are only known at run time, so they need a default text: the id itself.
  const knownText = parseTradeError(error, (id) => $st(id, undefined, id));
  return knownText ?? formatterToString(error);
};
