import { useState } from 'react';
import { map } from 'rxjs';
import { usePullRefreshV2 } from '@/component/list/usePullRefreshV2';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { type Data, recordsOf, textOf } from '@/trade_api/orders/fields';
import { askFutures } from '../account/requests';
import { TrialFundAPI } from './TrialFundAPI';

export const TrialBalanceCoin = 'USDT';

/** The trial money of the futures account; empty where there is none, or it isn't known. */
export const useFuturesTrialBalance = (coin: string = TrialBalanceCoin) => {
  const { data, isFetching, refetch } = useQuery({
    key: ['futuresTrialBalance'],
    ask: () => askFutures<Data>('/trial/balance').pipe(map(({ balances }) => recordsOf(balances))),
  });
  const [isHidden, setHidden] = useState(false);
  const own = isHidden ? undefined : data?.find((balance) => balance.coin === coin);
  const amount = new SafeDecimal(textOf(own?.trial_amount));
  return {
    trialBalance: amount.greaterThan(0) ? amount.toFixed(2, SafeDecimal.ROUND_DOWN) : '',
    transferable: textOf(own?.transferable) ?? '',
    loading: isFetching,
    refresh: () => {
      setHidden(false);
      void refetch();
    },
    /** Empties both until the next refresh. */
    reset: () => setHidden(true),
  };
};

/** What has been paid with one trial fund. */
export const useTrialUsedDetails = ({
  requestId,
  limit = 20,
  active = true,
}: {
  requestId: string;
  limit?: number;
  active?: boolean;
}) =>
  usePullRefreshV2<Data, string>({
    key: ['futuresTrialDetails', requestId, limit],
    query: (page_cursor) =>
      TrialFundAPI.fetchTrialUsedDetails({ request_id: requestId, limit, page_cursor }).pipe(
        map(({ events, next_page_cursor }) => ({
          data: recordsOf(events),
          params: textOf(next_page_cursor),
        })),
      ),
    active,
  });
