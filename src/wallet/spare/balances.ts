// Spare: balances by account, most of them from an older service. They belong to the interface of the wallet, but no page uses them
// at present: pages call `useBalancesFull` instead.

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
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { poll } from '@/network/request/requests';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import type { CoinRow } from '@/wallet/balances/balanceRecords';
import type { BALANCE_TYPE_V2, ExchangeBalanceV2 } from '@/wallet/balances/balanceRows';
import { type BalanceSnapshotV2, type Debt, sum, totalOf } from '@/wallet/balances/balanceSnapshotV2';
import { balanceRefreshes$, fullBalanceOf } from '@/wallet/balances/fullBalance';
import { spotRowsOf, toTradeRow } from '@/wallet/balances/spotRows';
import { strategyBalances } from '@/wallet/balances/strategyBalances';
import { useAccountRate } from '@/wallet/worth/accountCurrency';

/** All balances of the user by account. */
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

/**
 * Balances of the signed-in user as rows. All subscribers share one request. `getTradeBalanceObservable` takes the coins of the
 * spot account from the balances of the assets pages, which are also updated by the stream.
 */
export const BalanceProvider = {
  instance: {
    getTradeBalanceObservable: (): Observable<ExchangeBalanceV2[]> =>
      fullBalanceOf(localeData.read().locale).values$.pipe(
        filter((snapshot) => spotRowsOf(snapshot) !== undefined),
        distinctUntilChanged((a, b) => isSame(spotRowsOf(a), spotRowsOf(b)) && a.prices === b.prices),
        map((snapshot) =>
          (spotRowsOf(snapshot) ?? []).map((row) => toTradeRow(row.coin, row, snapshot.prices?.[row.coin])),
        ),
      ),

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

export const noTotal = totalOf();

/** Coins and debts of the spot account as rows of the same type. A debt of 5 has the balance -5, and 5 as `available`. */
export const transformTradeBalance = (trade: ExchangeBalanceV2[], debt: Debt[]) => ({
  trade: trade.map((row): ExchangeBalanceV2 => ({ ...row, balanceType: 'TRADE' })),
  debt: debt.map(({ total, ...coin }): ExchangeBalanceV2 => ({
    ...coin,
    balanceType: 'DEBT',
    available: total,
    frozen: 0,
    balance: -total,
  })),
});

export interface CurrencyBalanceItem {
  base: string;
  baseDisplay: string;
  quantity: number;
  frozen: number;
  available: number;
  /** Currency of the value. */
  currency: 'USD';
  /** Value of `quantity` in US dollars, whereas `USDPrice` is the price of one coin. Negative for debts. */
  USD: number;
  BTC: number;
  USDPrice: number;
  BTCPrice: number;
  /** Change within 24 hours as a fraction. */
  USDPriceChange: number;
  fullName: string;
  balanceType?: BALANCE_TYPE_V2;
  unrealizedProfit?: number;
}

/**
 * Names of the accounts in `BalanceCurrencyOb`, which leaves out the rows of all other accounts. `SWAP` and `CM_SWAP` are the margin
 * of futures, `MODULE_FINANCE` is money in bots, earn products and cards.
 */
const groupNames = {
  DEBT: 'debt',
  TRADE: 'trade',
  ARBITRAGE_STRATEGY: 'arbitrageStrategy',
  CM_SWAP: 'cmSwap',
  SWAP: 'swap',
  DEPOSIT: 'deposit',
  DUAL: 'dual',
  DUAL_AUTO: 'dualAuto',
  MODULE_FINANCE: 'moduleFinance',
} as const satisfies Partial<Record<BALANCE_TYPE_V2, string>>;

type GroupName = (typeof groupNames)[keyof typeof groupNames];

export type BalanceCurrencyOb = Record<GroupName, { balances: CurrencyBalanceItem[]; totalUSD: number }>;

const times = (a: number, b: number) => new SafeDecimal(a).times(b).toNumber();

const toItem = (row: ExchangeBalanceV2): CurrencyBalanceItem => {
  const isDebt = row.balanceType === 'DEBT';
  return {
    base: row.currency,
    baseDisplay: row.currencyAlias || row.currency,
    quantity: row.balance,
    // `transformTradeBalance` has put the amount of a debt into `available`. It can't be spent, so it is moved to `frozen`.
    frozen: isDebt ? row.available : row.frozen,
    available: isDebt ? 0 : row.available,
    currency: 'USD',
    USD: times(row.balance, row.usdPrice),
    BTC: times(row.balance, row.btcPrice),
    USDPrice: row.usdPrice,
    BTCPrice: row.btcPrice,
    USDPriceChange: row.usdChangePercent,
    fullName: row.fullName,
    balanceType: row.balanceType,
    ...((row.balanceType === 'SWAP' || row.balanceType === 'CM_SWAP') && {
      unrealizedProfit: row.unrealizedProfit,
    }),
  };
};

export const BalanceHelper = {
  /** Groups rows by account, with the value of each group. */
  getBalanceCurrencyOb: (rows: readonly ExchangeBalanceV2[]): BalanceCurrencyOb => {
    const groups = Object.fromEntries(
      Object.values(groupNames).map((name) => [name, { balances: [], totalUSD: 0 }]),
    ) as unknown as BalanceCurrencyOb;
    for (const row of rows) {
      if (!(row.balanceType in groupNames)) continue;
      const group = groups[groupNames[row.balanceType as keyof typeof groupNames]];
      const item = toItem(row);
      group.balances.push(item);
      group.totalUSD = sum(group.totalUSD, item.USD);
    }
    return groups;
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
