import { useEffect, useState } from 'react';
import { auditTime, defer, merge, share, tap } from 'rxjs';
import { missedUpdates$ } from '@/account/stream/accountStream';
import { accountWebSocket } from '@/account/stream/accountWebSocket';
import { usePageFocused } from '@/base/activity/usePageActive';
import { useUserValue } from '@/base/store/userValue';
import { useNum } from '@/base/texts/numbers';
import { useLocale } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { priceFormat } from '@/market/pair/priceFormat';
import { returnFormat } from '@/network/number/moneyFormat';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { fullBalanceOf } from '@/wallet/balances/fullBalance';
import {
  queryCoinChangedStatus,
  queryCoinListOverView,
  queryCoinOverView,
} from '@/wallet/journal/journalRequests';
import { dollarsPerUSDT } from './accountCurrency';

const costs = ['wallet', 'journal', 'cost'];

/** What is bought changes the average: beside an older one, the new coins would read as a gain. */
const costChanges = defer(() => merge(accountWebSocket.getSpotBalanceObservable(), missedUpdates$)).pipe(
  auditTime(500),
  tap(() => void queries.refresh(costs)),
  share(),
);
const useCostChanges = (isShown: boolean) =>
  useEffect(() => {
    if (!isShown) return undefined;
    const following = costChanges.subscribe();
    return () => following.unsubscribe();
  }, [isShown]);

/** What a coin has cost on average, in USDT: asked anew whenever the page comes to the front. */
export const useCoinOverViewData = (coin?: string): [isLoading: boolean, costPrice: string] => {
  const isShown = usePageFocused() && Boolean(coin);
  useCostChanges(isShown);
  const { data, isFetching } = useQuery({
    key: [...costs, coin],
    ask: () => queryCoinOverView(coin ?? ''),
    freshFor: 0,
    enabled: isShown,
  });
  return [isFetching, data ?? ''];
};

/** The same in US dollars: beside prices and values that are counted in them. */
export const useCostInDollars = (coin?: string): string => {
  const [, costPrice] = useCoinOverViewData(coin);
  const prices = useUserValue(fullBalanceOf(useLocale()), Boolean(costPrice))?.prices;
  return costPrice && new SafeDecimal(costPrice).times(dollarsPerUSDT(prices)).toFixed();
};

/** What a coin has cost in words, in USDT, with the decimals of the coin's own price. */
export const useCostPriceText = (coin: string): string => {
  const num = useNum();
  const [, costPrice] = useCoinOverViewData(coin);
  if (!costPrice) return '--';
  const pair = SymbolDataProvider.getSymbol(coin, 'USDT');
  return pair
    ? num(costPrice, { ...priceFormat(pair), coin: 'USDT' })
    : num(new SafeDecimal(costPrice).toSignificantDigits(8), { coin: 'USDT' });
};

/** What each of some coins has cost on average. */
export const useCoinsOverViewDataMap = (coins: readonly string[]) => {
  const chosen = coins.toSorted();
  useCostChanges(chosen.length > 0);
  const { data, isLoading } = useQuery({
    key: [...costs, 'some', chosen.join()],
    ask: () => queryCoinListOverView(chosen),
    enabled: chosen.length > 0,
    keepLast: true,
  });
  return {
    loading: isLoading,
    costPriceMap: data ?? {},
  };
};

/** Milliseconds between two looks at a price that does not count yet. */
const pace = 2000;

/** Whether the servers still work in the user's own word on a price, or have refused it. */
export const useCoinChangedStatus = (coin: string) => {
  const [loading, setLoading] = useState(false);
  const { data } = useQuery({
    key: ['wallet', 'journal', 'status', coin],
    ask: () => queryCoinChangedStatus(coin),
    pollEvery: loading ? pace : undefined,
  });
  const isFailed = data === 'failed';
  const isPending = data === 'init' || data === 'prepare';
  if (isPending !== loading) setLoading(isPending);
  // Once it counts, all that is reckoned with the price is another.
  useEffect(() => (loading ? () => void queries.refresh(['wallet', 'journal']) : undefined), [loading]);
  return { loading, isFailed };
};

interface Holding {
  curPrice?: Numeric;
  costPrice?: Numeric;
  totalAmount?: Numeric;
  quote: string;
}

/** What a holding has gained or lost since it was bought; dashes while a price is missing, or where they are the same. */
export const useSpotProfitInfo = (
  { curPrice, costPrice, totalAmount, quote }: Holding,
  factor: Numeric = 1,
) => {
  const num = useNum();
  const theme = useTheme();
  const change = new SafeDecimal(orNaN(curPrice)).minus(orNaN(costPrice));
  // A coin may have cost nothing, which the text "0" says; a missing price is another thing.
  const profitDecimal = change.times(orNaN(totalAmount)).times(factor);
  if (!curPrice || !costPrice || change.isZero() || profitDecimal.isNaN())
    return { profitNumber: '--', profit: '--', ratio: '--%', color: theme.accent };
  const profitNumber = num(profitDecimal, { precision: 4 });
  return {
    profitNumber,
    profit: `${profitNumber} ${quote}`,
    profitDecimal,
    ratio: new SafeDecimal(costPrice).isZero() ? '--%' : num(change.dividedBy(costPrice), returnFormat),
    color: change.isPositive() ? theme.increase : theme.decrease,
  };
};
