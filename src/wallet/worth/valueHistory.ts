import { map } from 'rxjs';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { requireList, toNumberOrNaN } from '@/network/answer/fields';
import type { Question } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { hosts, question } from '@/network/request/ask';
import { AuthType } from '@/network/request/AuthType';
import { useAmountTexts } from './accountCurrency';

/** What all of the user's money was worth at the start of each of the last 30 days, in US dollars. */
const valueHistory: Question<number[]> = {
  key: ['valueHistory'],
  ask: () =>
    question(
      `${hosts().balanceApiHostV2}/balances_full/history`,
      { days: 30 },
      { authType: AuthType.FullToken },
    ).pipe(
      map((answer) =>
        requireList(answer, 'list')
          .map(({ total_in_usdt }) => toNumberOrNaN(total_in_usdt))
          // A day of which nothing is known is no fall to 0.
          .filter((value) => !Number.isNaN(value)),
      ),
    ),
};

/** The same up to this moment; nothing until it is known. Of a first day there is no history. */
export const useValueHistory = (now?: number): readonly number[] | undefined => {
  const { data } = useQuery({ ...valueHistory, enabled: usePageActive() });
  return data?.length && now !== undefined && !Number.isNaN(now) ? [...data, now] : data;
};

/** What its curve shows, for who can't see it. */
export const useValueHistoryText = (values: readonly number[] = []): string => {
  const st = useStr();
  const { valueText } = useAmountTexts();
  return st('assets_chart_told', { from: valueText(values[0]), to: valueText(values.at(-1)) });
};
