import { catchError, map, of, throwError } from 'rxjs';
import { AccountService, DwChannel } from '@/account/client/AccountService';
import { formatValue } from '@/base/currency/shownValue';
import { useLocale, useStr } from '@/base/texts/translate';
import { optionalLimit, toNumberOrNaN, toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { errorCodeOf } from '@/network/request/errorCodeOf';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { isRecord } from '@/network/values';

// Limits for withdrawals, in US dollars. `useQuotaRules` loads the limits of all verification levels.
// `remainingQuota` loads what the user can still withdraw today: amounts are checked against that.

/** Formats limits, which are set in US dollars. */
export const useQuotaText = () => {
  const locale = useLocale();
  return (value: unknown) =>
    formatValue(toNumberOrNaN(value), { currency: 'USD', exchangeRate: 1 }, locale, { precision: 0 });
};

/** Limits by verification level. All callers pass the `site` "velkor" and the `direction` "withdraw". `undefined` while loading. */
export const useQuotaRules = ({ site, direction }: { site: string; direction: string }) => {
  const { data } = useQuery({
    key: ['wallet', 'quota rules', site, direction],
    queryFn: () =>
      requestWithRetry(() => AccountService.getQuotaRules({ site, direction }), { name: 'quota_rules' }),
    keepPreviousData: true,
  });
  return isRecord(data) ? data : undefined;
};

/** Returns a limit as text, or undefined if the server sends none or 0, which both mean no limit. */
const { read: readLimit } = optionalLimit();

/** Limit of a single withdrawal. Without one, a single withdrawal can take the whole limit of the day. */
export const maxPerWithdrawalOf = ({ once, daily }: Record<string, unknown>): unknown =>
  readLimit(once) ?? daily;

const bannedErrorCode = '4031400';

/**
 * Remaining limit of the day in US dollars, and whether withdrawals are forbidden. Updated while the page is open: a new day renews
 * the limit, and support can lift a ban.
 */
const remainingQuota = {
  key: ['wallet', 'remaining quota'],
  refetchInterval: minute / 2,
  queryFn: () =>
    AccountService.getDwRemainQuotas(DwChannel.COIN, 'withdraw').pipe(
      map((response) => ({
        isBanned: false,
        remain: toOptionalText(toRecordOrEmpty(response).remain),
        /** Limit of a single withdrawal. Undefined if there is none. */
        once: readLimit(toRecordOrEmpty(response).once),
      })),
      catchError((error: unknown) =>
        errorCodeOf(error) === bannedErrorCode
          ? of({ isBanned: true, remain: undefined, once: undefined })
          : throwError(() => error),
      ),
    ),
};
export const useRemainingQuota = () => useQuery(remainingQuota).data?.remain;
export const refreshRemainingQuota = () => void queries.refresh(remainingQuota.key);

/**
 * Returns a function that checks an amount in US dollars: it returns an error text if the amount is above the limits. Call it
 * before the user enters any codes.
 */
export const useQuotaProblem = () => {
  const st = useStr();
  const locale = useLocale();
  const { remain, once: maxPerWithdrawal } = useQuery(remainingQuota).data ?? {};
  const limits = [toNumberOrNaN(remain), toNumberOrNaN(maxPerWithdrawal)].filter(
    (limit) => !Number.isNaN(limit),
  );
  return (dollars?: SafeDecimal): string | undefined => {
    const maxValue = limits.length ? SafeDecimal.min(...limits) : undefined;
    if (!maxValue || !dollars?.greaterThan(maxValue)) return undefined;
    const amount = formatValue(maxValue, { currency: 'USD', exchangeRate: 1 }, locale);
    return st('withdraw_quota_most', { amount });
  };
};

/** Whether the server forbids withdrawals. `undefined` while loading; false after an error. */
export const useWithdrawIsForbidden = (): boolean | undefined => {
  const { data, isFetched } = useQuery(remainingQuota);
  return isFetched ? data?.isBanned === true : undefined;
};
