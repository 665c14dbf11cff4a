/*
 * Turns an error of any type into one text for the user, from the most specific source to the most
 * general: a text for its code, the code itself, the error's own message, then a general text.
 */
import { rejectionOf } from '@/base/error/rejectionTexts';
import type { PlainMessageId, Translate } from '@/base/texts/translate';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { isRecord } from '@/network/values';

const texts: Partial<Record<string, PlainMessageId>> = {
  // The confirmed price of a swap is no longer available: see `requireQuoteStillValid`.
  E_PRICE_OVER: 'onchain_price_over',
  ECONNABORTED: 'onchain_error_time_out',
  ERR_NETWORK: 'onchain_error_offline',
};

/** Localizes errors of the on-chain wallet. */
export const WalletParseErrorUtils = {
  getErrorMessage: (error: unknown, translate: Translate): string => {
    const code = errorCodeOf(error);
    // `hasOwn` keeps a code such as "constructor" from finding an inherited property of `texts`.
    const textId = (Object.hasOwn(texts, code) ? texts[code] : undefined) ?? rejectionOf(error)?.text;
    if (textId) return translate(textId);
    if (code) return translate('trade_wallet_error_unknown_with_code', { code });
    const message = isRecord(error) ? error.message : error;
    return typeof message === 'string' && message ? message : translate('onchain_error');
  },
};
