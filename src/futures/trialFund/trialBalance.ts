import { useState } from 'react';
import { map } from 'rxjs';
import { queryFutures } from '@/futures/requests';
import {
  type Data,
  toDecimalText,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';

export const TrialBalanceCoin = 'USDT';

export const trialBalanceKey = ['futuresTrialBalance'];

const trialBalances: ServerQuery<Data[]> = {
  key: trialBalanceKey,
  queryFn: () =>
    queryFutures('/trial/balance').pipe(map((response) => toRecordList(toRecordOrEmpty(response).balances))),
};

/** Balance of trial funds, which the exchange lends to new futures users. Empty if there are none or they are unknown. */
export const useFuturesTrialBalance = (
  coin: string = TrialBalanceCoin,
  options: { enabled?: boolean; refetchInterval?: number } = {},
) => {
  const { data, isFetching, refetch } = useQuery({ ...trialBalances, ...options });
  const [isHidden, setHidden] = useState(false);
  const coinBalance = isHidden ? undefined : data?.find((balance) => balance.coin === coin);
  // The server omits coins with a balance of 0.
  const amount = new SafeDecimal(coinBalance ? toDecimalText(coinBalance.trial_amount) : 0);
  return {
    trialBalance: amount.greaterThan(0) ? amount.toFixed(2, SafeDecimal.ROUND_DOWN) : '',
    /** Amount of the coin that the user can transfer out of the futures account. Empty if unknown, or without trial funds. */
    transferable: toOptionalText(coinBalance?.transferable) ?? '',
    loading: isFetching,
    isKnown: data !== undefined && !amount.isNaN(),
    refresh: () => {
      setHidden(false);
      void refetch();
    },
    /** Hides outdated amounts, for example after a transfer: both texts are empty until `refresh` is called. */
    reset: () => setHidden(true),
  };
};
