import { catchError, map, of, throwError } from 'rxjs';
import { AccountService, DwChannel } from '@/account/client/AccountService';
import { formatValue } from '@/base/currency/shownValue';
import { useLocale, useStr } from '@/base/texts/translate';
import { bound, dataOf, textOf, toNumberOrNaN } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { codeOf } from '@/network/request/codeOf';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { isRecord } from '@/network/values';

/** Limits are told in US dollars, in which they are set. */
export const useQuotaText = () => {
  const locale = useLocale();
  return (value: unknown) =>
    formatValue(toNumberOrNaN(value), { currency: 'USD', exchangeRate: 1 }, locale, { precision: 0 });
};

/** What may leave in one withdrawal and in a day, by how well a user is known; nothing until that is known. */
export const useQuotaRules = ({ site, direction }: { site: string; direction: string }) => {
  const { data } = useQuery({
    key: ['wallet', 'quota rules', site, direction],
    ask: () =>
      requestWithRetry(() => AccountService.getQuotaRules({ site, direction }), { name: 'quota_rules' }),
    keepLast: true,
  });
  return isRecord(data) ? data : undefined;
};

const withdrawalsAreBanned = '4031400';
const { read: boundOf } = bound();

/** What is left of today's limit, in US dollars, unless nothing may leave at all. */
const remainingQuota = {
  key: ['wallet', 'remaining quota'],
  ask: () =>
    AccountService.getDwRemainQuotas(DwChannel.COIN, 'withdraw').pipe(
      map((reply) => ({
        isBanned: false,
        remain: textOf(dataOf(reply).remain),
        once: boundOf(dataOf(reply).once),
      })),
      catchError((error: unknown) =>
        codeOf(error) === withdrawalsAreBanned
          ? of({ isBanned: true, remain: undefined, once: undefined })
          : throwError(() => error),
      ),
    ),
};
export const useRemainingQuota = () => useQuery(remainingQuota).data?.remain;
export const refreshRemainingQuota = () => void queries.refresh(remainingQuota.key);

/** What is wrong with a withdrawal worth so many US dollars, in words: whoever has typed all codes learns it too late. */
export const useQuotaProblem = () => {
  const st = useStr();
  const locale = useLocale();
  const { remain, once } = useQuery(remainingQuota).data ?? {};
  const limits = [toNumberOrNaN(remain), toNumberOrNaN(once)].filter((limit) => !Number.isNaN(limit));
  return (dollars?: SafeDecimal): string | undefined => {
    const most = limits.length ? SafeDecimal.min(...limits) : undefined;
    if (!most || !dollars?.greaterThan(most)) return undefined;
    const amount = formatValue(most, { currency: 'USD', exchangeRate: 1 }, locale);
    return st('withdraw_quota_most', { amount });
  };
};

/** Whether the servers let nothing leave the account; nothing until they have answered, or can't. */
export const useWithdrawIsForbidden = (): boolean | undefined => {
  const { data, isFetched } = useQuery(remainingQuota);
  return isFetched ? data?.isBanned === true : undefined;
};
