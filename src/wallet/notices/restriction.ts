import { map } from 'rxjs';
import type { Translate } from '@/base/texts/translate';
import { defineRecord, flag, text, time } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import type { DateTexts } from '@/network/date/DateFormatter';
import { hosts, rawToken, sendQuery } from '@/network/request/requests';

const readLimits = defineRecord({
  has_high_risk: flag(),
  /** A key of `textIdEndings`, or the last part of a text id. */
  restrict_reason: text(),
  restrict_expired_on: time(),
});

/** Last parts of the text ids, by reason. */
const textIdEndings: Record<string, string> = {
  change_password: 'reset_password',
  confirm_otp: 'bind_otp',
  unbind_otp: 'unbind_otp',
  admin_unbind_otp: 'reset_otp',
  admin_unbind_acct: 'reset_account',
  remote_login: 'remote_login',
};

/** Whether withdrawals are restricted now: servers can return a restriction that has ended. */
export const isRestricted = ({
  restrict_reason,
  restrict_expired_on: end = Number.NaN,
}: Partial<ReturnType<typeof readLimits>>): boolean => {
  const hasEnded = end <= now();
  return Boolean(restrict_reason) && !hasEnded;
};

/** Explains why withdrawals are restricted, and until when if the server sends an end. Empty for unknown reasons. */
export const parseWithdrawContent = (
  { restrict_reason = '', restrict_expired_on }: Partial<ReturnType<typeof readLimits>>,
  st: Translate,
  dateFormatter: Pick<DateTexts, 'year_minute'>,
): string => {
  const reason = textIdEndings[restrict_reason] ?? restrict_reason;
  const body = st(`withdraw_forbidden_content_${reason}`, undefined, '');
  if (!body) return '';
  const consequence = restrict_expired_on
    ? st('withdraw_forbidden_content_suffix', { time: dateFormatter.year_minute(restrict_expired_on) })
    : st('withdraw_banned');
  return body + consequence;
};

/** Whether the exchange considers the account at risk, and how withdrawals are restricted. */
export const withdrawLimits = {
  key: ['wallet', 'risk'],
  queryFn: () =>
    sendQuery(`${hosts().accountServiceHost}/user/has_high_risk`, {}, rawToken).pipe(map(readLimits)),
};
