import { forkJoin, map, type Observable, of, take, timeout } from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { useUserValue } from '@/base/store/userValue';
import type { Ticker } from '@/market/ticker/Ticker';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { useQuery } from '@/network/query/useQuery';
import { BalanceHelper } from './BalanceHelper';
import { BalanceProvider, snapshots } from './BalanceProvider';
import type { ExchangeBalanceV2 } from './balanceRows';
import { strategyBalances } from './frozen';

// What forms of other areas ask about the signed-in user's money. None of it reads 0 before it is known.

/** What everything is worth, by the accounts that it lies in. */
export const useBalanceTotalInfo = (isActive = true) => useUserValue(snapshots, isActive)?.total;

/** The coins of the futures account, with what its positions keep and have gained. */
export const useTraderBalances = (isActive = true) => useUserValue(snapshots, isActive)?.traderAccount;

/** What each bot holds. */
export const useStrategyBalance = () => useQuery(strategyBalances);

interface TotalAsset {
  /** Coins of the spot account less what is owed, in US dollars. */
  total: number;
  exchangeBalances: ExchangeBalanceV2[];
  ticker?: Ticker;
}

/** Asks once what the spot account is worth and what a pair costs: fails where that takes too long. */
export const useGetTotalAssetUSD = () => {
  const isSignedIn = useIsLogin();
  return (base: string, quote: string): Observable<TotalAsset> => {
    if (!isSignedIn) return of({ total: 0, exchangeBalances: [] });
    const balances = BalanceProvider.instance.getAllBalanceObservable().pipe(take(1), timeout(5000));
    const ticker = getTickerSocket()
      .getTickerObservableByPair(undefined, base, quote)
      .pipe(take(1), timeout(5000));
    return forkJoin([balances, ticker]).pipe(
      map(([{ exchangeBalances }, latest]) => {
        const { trade, debt } = BalanceHelper.getBalanceCurrencyOb(exchangeBalances);
        return { total: trade.totalUSD + debt.totalUSD, exchangeBalances, ticker: latest };
      }),
    );
  };
};
