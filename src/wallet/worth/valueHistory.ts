import { map } from 'rxjs';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { requireList, toNumberOrNaN } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';
import { useAmountFormatters } from './accountCurrency';

/** Total value at the start of each of the last 30 days, in USDT like the total of the balances. */
const valueHistory: ServerQuery<number[]> = {
  key: ['valueHistory'],
  queryFn: () =>
    sendQuery(
      `${hosts().balanceApiHostV2}/balances_full/history`,
      { days: 30 },
      { authType: AuthType.FullToken },
    ).pipe(
      map((response) =>
        requireList(response, 'list')
          .map(({ total_in_usdt }) => toNumberOrNaN(total_in_usdt))
          // Days without data are omitted, as 0 would look like a loss.
          .filter((value) => !Number.isNaN(value)),
      ),
    ),
};

/** Value history in USDT, including `currentValue`. `undefined` while loading, empty on the user's first day. */
export const useValueHistory = (currentValue?: number): readonly number[] | undefined => {
  const { data } = useQuery({ ...valueHistory, enabled: usePageActive() });
  return data?.length && currentValue !== undefined && !Number.isNaN(currentValue)
    ? [...data, currentValue]
    : data;
};

/** Describes the chart for screen readers. */
export const useValueHistoryText = (values: readonly number[] = []): string => {
  const st = useStr();
  const { valueText } = useAmountFormatters();
  return st('assets_chart_told', { from: valueText(values[0]), to: valueText(values.at(-1)) });
};
