import { useEffect } from 'react';
import { auditTime, defer, merge, share, tap } from 'rxjs';
import { missedUpdates$ } from '@/account/stream/accountStream';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { usePageFocused } from '@/base/activity/usePageActive';
import { useUserValue } from '@/base/store/userValue';
import { useNum } from '@/base/texts/numbers';
import { useLocale } from '@/base/texts/translate';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { priceFormat } from '@/market/pair/priceFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { fullBalanceOf } from '@/wallet/balances/fullBalance';
import {
  queryCoinChangedStatus,
  queryCoinListOverView as queryAverageCosts,
  queryCoinOverView as queryAverageCost,
} from '@/wallet/journal/journalRequests';
import { dollarsPerUSDT } from './accountCurrency';

// The average cost of a coin is compared with its current price, to show the user's profit. The server calculates it in USDT, and
// users can correct it. The hooks below return it for one coin or several, and the state of a correction.

/** Start of the query keys of all average costs. */
const costsKey = ['wallet', 'journal', 'cost'];

/** Reloads average costs after balance changes: with an outdated cost, newly bought coins would read as a profit. */
const costChanges = defer(() => merge(accountWebSocket.getSpotBalanceObservable(), missedUpdates$)).pipe(
  auditTime(500),
  tap(() => void queries.refresh(costsKey)),
  share(),
);
const useCostChanges = (isVisible: boolean) =>
  useEffect(() => {
    if (!isVisible) return undefined;
    const subscription = costChanges.subscribe();
    return () => subscription.unsubscribe();
  }, [isVisible]);

/** Average cost of a coin in USDT, reloaded each time the page becomes visible. Empty while loading, or if there is none. */
const useAverageCost = (coin?: string): [isLoading: boolean, costPrice: string] => {
  const isVisible = usePageFocused() && Boolean(coin);
  useCostChanges(isVisible);
  const { data, isFetching } = useQuery({
    key: [...costsKey, coin],
    queryFn: () => queryAverageCost(coin ?? ''),
    staleTime: 0,
    enabled: isVisible,
  });
  return [isFetching, data ?? ''];
};
/** The name of `useAverageCost` in other areas. */
export const useCoinOverViewData = useAverageCost;

/** Average cost in US dollars, to compare it with prices in dollars. Empty if the cost is. */
export const useCostInDollars = (coin?: string): string => {
  const [, costPrice] = useAverageCost(coin);
  const prices = useUserValue(fullBalanceOf(useLocale()), Boolean(costPrice))?.prices;
  return costPrice && new SafeDecimal(costPrice).times(dollarsPerUSDT(prices)).toFixed();
};

/** Average cost as text, in USDT with the decimals of the coin's price. */
export const useCostPriceText = (coin: string): string => {
  const num = useNum();
  const [, costPrice] = useAverageCost(coin);
  if (!costPrice) return '--';
  const pair = SymbolDataProvider.getSymbol(coin, 'USDT');
  return pair
    ? num(costPrice, { ...priceFormat(pair), coin: 'USDT' })
    : num(new SafeDecimal(costPrice).toSignificantDigits(8), { coin: 'USDT' });
};

/** Average costs of several coins in USDT, by coin. */
export const useCoinsOverViewDataMap = (coins: readonly string[]) => {
  const coinNames = coins.toSorted();
  useCostChanges(coinNames.length > 0);
  const { data, isLoading } = useQuery({
    key: [...costsKey, 'some', coinNames.join()],
    queryFn: () => queryAverageCosts(coinNames),
    enabled: coinNames.length > 0,
    keepPreviousData: true,
  });
  return {
    loading: isLoading,
    costPriceMap: data ?? {},
  };
};

/** Milliseconds between requests while a corrected cost is being applied. */
const pollInterval = 2000;

const isBeingApplied = (status?: string) => status === 'init' || status === 'prepare';

/**
 * Users can correct the average cost of a coin, which the server then applies to their records. Returns whether it is still doing
 * so (`loading`), or has rejected the correction.
 */
export const useCoinChangedStatus = (coin: string) => {
  const { data: status } = useQuery({
    key: ['wallet', 'journal', 'status', coin],
    queryFn: () => queryCoinChangedStatus(coin),
    refetchInterval: (lastStatus) => (isBeingApplied(lastStatus) ? pollInterval : undefined),
  });
  const loading = isBeingApplied(status);
  useEffect(() => {
    if (!loading) return undefined;
    // Runs when the server has finished: reloads all values that depend on the cost.
    return () => void queries.refresh(['wallet', 'journal']);
  }, [loading]);
  return { loading, isFailed: status === 'failed' };
};
