import { map } from 'rxjs';
import { AuthType } from '@/network/request/AuthType';
import type { Question } from '@/network/query/cache';
import { numberOf, recordsOf } from '@/trade_api/orders/fields';
import { type Fields, hosts, question } from '@/trade_api/requests';

/** What all of the user's money was worth at the start of each of the last 30 days, in US dollars. */
export const valueHistory: Question<number[]> = {
  key: ['valueHistory'],
  ask: () =>
    question<Fields>(
      `${hosts().balanceApiHostV2}/balances_full/history`,
      { days: 30 },
      { authType: AuthType.FullToken },
    ).pipe(map(({ list }) => recordsOf(list).map(({ total_in_usdt }) => numberOf(total_in_usdt)))),
};
