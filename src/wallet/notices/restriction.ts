import { map } from 'rxjs';
import type { Translate } from '@/base/texts/translate';
import { defineRecord, flag, text, time } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import type { DateTexts } from '@/network/date/DateFormatter';
import { hosts, rawToken, sendQuery } from '@/network/request/requests';

const readFields = defineRecord({
  has_high_risk: flag(),
  /** A key of `textIdEndings`, or the last part of a text id. */
  restrict_reason: text(),
  restrict_expired_on: time(),
});

/** Parses the response. Leaves out the reason of a restriction that has ended, which servers can still return. */
export const readLimits = (response: unknown) => {
  const limits = readFields(response);
  return limits.restrict_expired_on <= now() ? { ...limits, restrict_reason: undefined } : limits;
};

/** Last parts of the text ids, by reason. */
const textIdEndings: Record<string, string> = {
  change_password: 'reset_password',
  confirm_otp: 'bind_otp',
  unbind_otp: 'unbind_otp',
  admin_unbind_otp: 'reset_otp',
  admin_unbind_acct: 'reset_account',
  remote_login: 'remote_login',
};

/** Explains why withdrawals are restricted, and until when. Empty for unknown reasons. */
export const parseWithdrawContent = (
  { restrict_reason = '', restrict_expired_on }: Partial<ReturnType<typeof readLimits>>,
  st: Translate,
  dateFormatter: Pick<DateTexts, 'year_minute'>,
): string => {
  const reason = textIdEndings[restrict_reason] ?? restrict_reason;
  const body = st(`withdraw_forbidden_content_${reason}`, undefined, '');
  if (!body) return '';
  // Without a time from the server, the text promises the next day.
  const end = restrict_expired_on || now() + day;
  return body + st('withdraw_forbidden_content_suffix', { time: dateFormatter.year_minute(end) });
};

/** Whether the exchange considers the account at risk, and how withdrawals are restricted. */
export const withdrawLimits = {
  key: ['wallet', 'risk'],
  queryFn: () =>
    sendQuery(`${hosts().accountServiceHost}/user/has_high_risk`, {}, rawToken).pipe(map(readLimits)),
};
