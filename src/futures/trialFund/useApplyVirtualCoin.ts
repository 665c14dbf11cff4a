import { filter, map } from 'rxjs';
import { change } from '@/component/change/change';
import { type End, tellEnd } from '@/component/change/tellEnd';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import type { Data } from '@/trade_api/orders/fields';
import { hosts, question, sendChange } from '@/trade_api/requests';
import { refreshAccountDetail } from '../account/futuresAccount';

const url = (path: string) => `${hosts().balanceApiHostV2}/trader_account/vujzxy/${path}`;
const fullToken = { authType: AuthType.FullToken };

const isGranted: Question<boolean> = {
  key: ['futuresPracticeCoin'],
  ask: () =>
    question<Data>(url('is_applied'), {}, fullToken).pipe(map(({ is_applied }) => is_applied === true)),
};

const applyVirtualCoin = (tell: (end: End) => void = tellEnd()): Promise<End> =>
  change<string, unknown>({
    thing: 'futures/practiceCoin',
    what: 'apply',
    choice: '',
    steps: async (_, { send }) => {
      const reply = await send<unknown>(
        (once) => sendChange(url('apply'), {}, { ...fullToken, once }),
        () =>
          question<Data>(url('is_applied'), {}, fullToken).pipe(
            filter(({ is_applied }) => is_applied === true),
          ),
      );
      refreshAccountDetail();
      // Also for pages that don't ask by themselves.
      await queries.refresh(isGranted.key);
      await queries.fetch(isGranted).catch(() => {});
      return reply;
    },
    tell,
  });

/** Whether the user has the coin for practice, and the way to get it. Without a key nothing is asked. */
export const useApplyVirtualCoin = (key = '') => {
  const { data, isPending, isError } = useQuery({ ...isGranted, enabled: key !== '' });
  return { isApplied: data ?? false, loading: isPending, isError, applyVirtualCoin };
};
