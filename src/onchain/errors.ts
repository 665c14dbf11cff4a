import type { PlainMessageId, Translate } from '@/base/texts/translate';
import { isRecord } from '@/network/values';

const texts: Partial<Record<string, PlainMessageId>> = {
  E_PRICE_OVER: 'onchain_price_over',
  ECONNABORTED: 'onchain_error_time_out',
  ERR_NETWORK: 'onchain_error_offline',
  40010200: 'trade_wallet_error_40010200_invalid_address',
  40010300: 'trade_wallet_error_40010300_token_not_exist',
  40010400: 'trade_wallet_error_40010400_insufficient_balance',
  40010500: 'trade_wallet_error_40010500_duplicate_client_id',
  40010600: 'trade_wallet_error_40010600_rate_limited',
  40010700: 'trade_wallet_error_40010700_transaction_generating',
  40010800: 'trade_wallet_error_40010800_transaction_minded',
  40010900: 'trade_wallet_error_40010900_execution_reverted',
  40011000: 'trade_wallet_error_40011000_transaction_cancelled',
  40011100: 'trade_wallet_error_40011100_transaction_error',
  40011500: 'trade_wallet_error_40011500_wallet_maintenance',
};

/** By what the service says that something is refused. */
export const codeOf = (error: unknown): string =>
  isRecord(error) && error.code !== undefined ? String(error.code) : '';

/** What went wrong, in words for the wallet's user. */
export const WalletParseErrorUtils = {
  getErrorMessage: (error: unknown, translate: Translate): string => {
    const code = codeOf(error);
    const known = Object.hasOwn(texts, code) ? texts[code] : undefined;
    if (known) return translate(known);
    if (code) return translate('trade_wallet_error_unknown_with_code', { code });
    const message = isRecord(error) ? error.message : error;
    return typeof message === 'string' && message ? message : translate('onchain_error');
  },
};
