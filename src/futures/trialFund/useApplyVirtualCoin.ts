import { filter, from, map } from 'rxjs';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
import { toBoolean, toRecordOrEmpty } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendChange, sendQuery } from '@/network/request/requests';

// The demo currency is play money for practice. Paths of the server and stored keys have other names for it, which can't change:
// "vujzxy", "practice coin" and "virtual coin".

const url = (path: string) => `${hosts().balanceApiHostV2}/trader_account/vujzxy/${path}`;
const fullToken = { authType: AuthType.FullToken };

export const demoCurrencyLockKey = 'futures/practiceCoin';

const grantQuery: ServerQuery<boolean> = {
  key: ['futuresPracticeCoin'],
  queryFn: () =>
    sendQuery(url('is_applied'), {}, fullToken).pipe(
      map((response) => toBoolean(toRecordOrEmpty(response).is_applied)),
    ),
};

const applyForDemoCurrency = (
  onOutcome: (outcome: ChangeOutcome) => void = reportOutcome(),
): Promise<ChangeOutcome> =>
  change<string, unknown>({
    lockKey: demoCurrencyLockKey,
    kind: 'futures.applyForVirtual',
    choice: '',
    precondition: noPrecondition('applies without any terms'),
    steps: async (_, { send }) => {
      const response = await send<unknown>(
        (requestId) => sendChange(url('apply'), {}, { ...fullToken, once: requestId }),
        // After a lost response: if the user has received the currency, the request succeeded.
        () => from(grantQuery.queryFn()).pipe(filter(Boolean)),
      );
      refreshAccountDetail();
      // `refresh` only reloads visible queries. `fetch` also updates the cache if there are none.
      await queries.refresh(grantQuery.key);
      await queries.fetch(grantQuery).catch(() => {});
      return response;
    },
    onOutcome,
  });

/**
 * Returns whether the user has received the demo currency, and a function to apply for it. Pages that show `isApplied` pass their
 * name, which loads it. Views that only need the function pass nothing.
 */
export const useApplyVirtualCoin = (pageShowingState = '') => {
  const { data, isPending, isError } = useQuery({ ...grantQuery, enabled: pageShowingState !== '' });
  return {
    isApplied: data ?? false,
    loading: isPending,
    isError,
    applyVirtualCoin: applyForDemoCurrency,
  };
};
