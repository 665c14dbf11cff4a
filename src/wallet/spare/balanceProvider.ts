// Spare: streams and hooks with the user's balances. They belong to the interface of the wallet, but no page uses them at present:
// pages call `useBalancesFull` instead.

import {
  distinctUntilChanged,
  filter,
  forkJoin,
  map,
  type Observable,
  of,
  startWith,
  switchMap,
  take,
  timeout,
} from 'rxjs';
import { useIsLogin } from '@/account/state/accountHooks';
import { convertValue } from '@/base/currency/shownValue';
import { createUserValue, useUserValue } from '@/base/store/userValue';
import { localeData } from '@/base/texts/localeData';
import type { Ticker } from '@/market/ticker/Ticker';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import type { Numeric } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { poll } from '@/network/request/requests';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import type { CoinRow } from '@/wallet/balances/balanceRecords';
import type { ExchangeBalanceV2 } from '@/wallet/balances/balanceRows';
import { type BalanceSnapshotV2, totalOf } from '@/wallet/balances/balanceSnapshotV2';
import { balanceRefreshes$, fullBalanceOf } from '@/wallet/balances/fullBalance';
import { spotRowsOf, toTradeRow } from '@/wallet/balances/spotRows';
import { strategyBalances } from '@/wallet/balances/strategyBalances';
import { useAccountRate } from '@/wallet/worth/accountCurrency';
import { BalanceHelper, transformTradeBalance } from './balances';

export const noTotal = totalOf();

/** All balances of the user by account, from the older service. */
const snapshots = createUserValue<BalanceSnapshotV2>(() =>
  balanceRefreshes$.pipe(
    startWith(undefined),
    switchMap(() => poll(5000, AssetAPILib.getBalanceV2$)),
  ),
);

const isSame = (a: readonly CoinRow[] = [], b: readonly CoinRow[] = []) =>
  a.length === b.length && a.every((row, index) => row === b[index]);

/** The rows of all accounts in one list, except for those of the account for manual futures trading (`traderAccount`). */
const rowsOf = ({ trade, debt, ...others }: BalanceSnapshotV2): ExchangeBalanceV2[] => {
  const spot = transformTradeBalance(trade, debt);
  const { arbitrageStrategy, swap, cmSwap, deposit, dual, dualAuto, moduleFinance } = others;
  return [
    spot.trade,
    spot.debt,
    arbitrageStrategy,
    swap,
    cmSwap,
    deposit,
    dual,
    dualAuto,
    moduleFinance,
  ].flat();
};

/** Balances of the signed-in user as rows. All subscribers share one request. */
export const BalanceProvider = {
  instance: {
    /** Coins of the spot account, from the balances of the assets pages, which are also updated by the stream. */
    getTradeBalanceObservable: (): Observable<ExchangeBalanceV2[]> =>
      fullBalanceOf(localeData.read().locale).values$.pipe(
        filter((snapshot) => spotRowsOf(snapshot) !== undefined),
        distinctUntilChanged((a, b) => isSame(spotRowsOf(a), spotRowsOf(b)) && a.prices === b.prices),
        map((snapshot) =>
          (spotRowsOf(snapshot) ?? []).map((row) => toTradeRow(row.coin, row, snapshot.prices?.[row.coin])),
        ),
      ),

    /** Balances of all accounts, from the older service. */
    getAllBalanceObservable: () =>
      snapshots.values$.pipe(
        map((snapshot) => ({
          total: snapshot.total ?? noTotal,
          exchangeBalances: rowsOf(snapshot),
          traderBalances: snapshot.traderAccount,
        })),
      ),
  },
};

/** Total value by account. */
export const useBalanceTotalInfo = (isActive = true) => useUserValue(snapshots, isActive)?.total;

/** Balances of each bot. */
export const useStrategyBalance = () => useQuery(strategyBalances);

interface TotalAsset {
  /** Value of the spot account after debts, in US dollars. */
  total: number;
  exchangeBalances: ExchangeBalanceV2[];
  ticker?: Ticker;
}

/** Loads the value of the spot account and the price of a pair once. Fails after a timeout. */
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

/** Converts US dollars into the account's currency, as a decimal text. `undefined` if there is no exchange rate. */
export const useConvertUSDPriceToCurrency = () => {
  const { exchangeRate } = useAccountRate();
  return ({ valueInUSD }: { valueInUSD?: Numeric }) => convertValue(valueInUSD, exchangeRate)?.toFixed();
};
