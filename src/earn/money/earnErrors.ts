import { parseTradeError } from '@/base/error/parseTradeError';
import { rejectionOf } from '@/base/error/rejectionTexts';
import { $st } from '@/base/texts/translate';
import { NothingSentError } from '@/change/NothingSentError';
import type { ErrorRecord } from '@/network/request/ErrorRecord';
import { isRecord } from '@/network/values';

/** Error code of the app itself, for transactions around midnight UTC: see `forbiddenHours`. */
export const SETTLING = 'settling';

/** Texts by error code. Those that depend on the action are in `queryFMOperationError`. */
const texts = {
  [SETTLING]: 'earn_busy_settling',
  675: 'earn_portfolio_busy',
  679: 'fsa.change.portfolio.too.much.times.error',
  1701: 'fsa_bonus_coupon_error_hint_expired',
  1702: 'fsa_bonus_coupon_error_hint_already_used',
  1703: 'fsa_bonus_coupon_error_hint_concurrent',
} as const;
const hasText = (code: unknown): code is keyof typeof texts => Object.hasOwn(texts, String(code));

export type EarnAction = 'Invest' | 'Redeem' | 'Claim';

/**
 * Replaces "insufficient balance" errors of redemptions and claims by 503, "The exchange is busy": then the exchange lacks the
 * money, not the user.
 */
export const toUserError = (error: unknown, action: EarnAction): unknown =>
  action !== 'Invest' && rejectionOf(error)?.action === 'topUp' ? { code: 503 } : error;

/** The part of text ids that names the action. */
const namesInTextIds = { Invest: 'invest', Redeem: 'redeem', Claim: 'profit' } as const;

/** Text for errors that `texts` lacks. Call `earnErrorText`, which covers all. */
export const queryFMOperationError = (
  error: ErrorRecord,
  t: (id: string) => string,
  action: EarnAction,
): string => {
  const ids: Record<string, string> = {
    // Balance too low, or more than the investment.
    40021102: `fm_arbitrage_${namesInTextIds[action]}_error_40021102`,
    // Below the minimum. Payouts of profit use the text for redemptions.
    40021103: `fm_arbitrage_${action === 'Invest' ? 'invest' : 'redeem'}_error_40021103`,
  };
  const id = ids[error.code];
  return id ? t(id) : (parseTradeError(error, t) ?? t('grid_err_error_manual') + error.message);
};

/** Error text for the user. Pass the result of `toUserError`. */
export const earnErrorText = (error: unknown, action: EarnAction): string => {
  if (error instanceof NothingSentError) return error.message;
  const { code, message = '', data } = isRecord(error) ? error : {};
  if (hasText(code)) return $st(texts[code]);
  return queryFMOperationError(
    { code: Number(code ?? 0), message: String(message), data: isRecord(data) ? data : {} },
    // The ids are only known at run time, so they need a default text: the id itself.
    (id) => $st(id, undefined, id),
    action,
  );
};
