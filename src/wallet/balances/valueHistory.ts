import { map } from 'rxjs';
import { usePageActive } from '@/base/activity/usePageActive';
import { AuthType } from '@/network/request/AuthType';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { numberOf, recordsOf } from '@/trade_api/orders/fields';
import { type Fields, hosts, question } from '@/trade_api/requests';

/** What all of the user's money was worth at the start of each of the last 30 days, in US dollars. */
const valueHistory: Question<number[]> = {
  key: ['valueHistory'],
  ask: () =>
    question<Fields>(
      `${hosts().balanceApiHostV2}/balances_full/history`,
      { days: 30 },
      { authType: AuthType.FullToken },
    ).pipe(map(({ list }) => recordsOf(list).map(({ total_in_usdt }) => numberOf(total_in_usdt)))),
};

/** The same up to this moment; nothing until it is known. Of a first day there is no history. */
export const useValueHistory = (now?: number): readonly number[] | undefined => {
  const { data } = useQuery({ ...valueHistory, enabled: usePageActive() });
  return data?.length && now !== undefined ? [...data, now] : data;
};
