import type { Translate } from '@/base/texts/translate';
import { now } from '@/network/clock/now';
import type { DateTexts } from '@/network/date/DateFormatter';
import { hosts, question, rawToken } from '@/trade_api/requests';

// Why the user can't withdraw for a while.

export interface WithdrawRestriction {
  /** One of those below, or one that only its text knows. */
  restrict_reason?: string;
  /** In seconds. */
  restrict_expired_on?: number;
}

const day = 86_400_000;
/** The reasons, and how their texts are called. */
const bodies: Record<string, string> = {
  change_password: 'reset_password',
  confirm_otp: 'bind_otp',
  unbind_otp: 'unbind_otp',
  admin_unbind_otp: 'reset_otp',
  admin_unbind_acct: 'reset_account',
  remote_login: 'remote_login',
};

/** Why, and until when; nothing for a reason without a text. */
export const parseWithdrawContent = (
  { restrict_reason = '', restrict_expired_on }: WithdrawRestriction,
  $st: Translate,
  dateFormatter: Pick<DateTexts, 'year_minute'>,
): string => {
  const reason = bodies[restrict_reason] ?? restrict_reason;
  const body = $st(`withdraw_forbidden_content_${reason}`, undefined, '');
  if (!body) return '';
  const end = restrict_expired_on === undefined ? now() + day : restrict_expired_on * 1000;
  return body + $st('withdraw_forbidden_content_suffix', { time: dateFormatter.year_minute(end) });
};

/** Whether the exchange holds the account for endangered, and how withdrawals are restricted. */
export const withdrawLimits = {
  key: ['wallet', 'risk'],
  ask: () =>
    question<WithdrawRestriction & { has_high_risk?: boolean }>(
      `${hosts().accountServiceHost}/user/has_high_risk`,
      {},
      rawToken,
    ),
};
