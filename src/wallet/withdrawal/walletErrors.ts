import { ErrorManager } from '@/base/error/ErrorManager';
import type { Translate } from '@/base/texts/translate';
import { errorCodeOf } from '@/network/request/errorCodeOf';

/** Error codes with a special meaning in the wallet service. For others, see `change/rejections`. */
const texts = {
  '-3002': 'tapi_wallet_param_error_withdraw',
  '-3003': 'wallet_refused_closed',
  '-3004': 'wallet_refused_receiver',
  '-3005': 'wallet_refused_small',
  '-3006': 'wallet_refused_quota',
  '-3007': 'wallet_refused_trusted',
  '-3010': 'wallet_refused_address',
  '-3011': 'wallet_refused_label',
  '-3012': 'wallet_refused_known',
} as const;

/** Explains an error of the wallet service. */
export const rejectionText = (error: unknown, st: Translate): string => {
  const code = errorCodeOf(error);
  const textId = Object.entries(texts).find(([errorCode]) => errorCode === code)?.[1];
  return textId ? st(textId) : ErrorManager.localizeError(error).message;
};
