import {
  catchError,
  distinctUntilChanged,
  EMPTY,
  exhaustMap,
  map,
  type Observable,
  of,
  startWith,
  switchMap,
  take,
  timer,
} from 'rxjs';
import { createUserValue } from '@/base/store/userValue';
import { localeData } from '@/base/texts/localeData';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { AssetAPILib } from './AssetAPILib';
import { BalanceHelper } from './BalanceHelper';
import {
  type BalanceSnapshotV2,
  type ExchangeBalanceV2,
  noTotal,
  pricesOf,
  transformTradeBalance,
} from './balanceRows';
import {
  type CoinRow,
  type FullBalanceSnapshot,
  fullBalanceOf,
  type PriceRecord,
  refreshes,
} from './fullBalance';

const numberOf = (value?: Numeric) => new SafeDecimal(value).toNumber();

export const toTradeRow = (coin: string, row?: CoinRow, price?: PriceRecord): ExchangeBalanceV2 => ({
  balanceType: 'TRADE',
  currency: coin,
  currencyAlias: SymbolDataProvider.getCoinDisplay(coin),
  fullName: price?.full_name ?? coin,
  available: numberOf(row?.free),
  frozen: numberOf(row?.frozen),
  balance: numberOf(row?.assets),
  ...pricesOf({ ...price }),
});

const noCoins: CoinRow[] = [];
export const spotRowsOf = (snapshot: FullBalanceSnapshot): CoinRow[] => {
  const spot = snapshot.bot_account?.detail?.find(({ type }) => type === 'spot');
  return (spot?.list as CoinRow[] | undefined) ?? noCoins;
};

const ask = () => AssetAPILib.getBalanceV2$().pipe(catchError(() => EMPTY));

/** Everything that the user holds. A tick during a request does nothing, and a failure only costs its tick. */
export const snapshots = createUserValue<BalanceSnapshotV2>(() =>
  refreshes.pipe(
    startWith(undefined),
    switchMap(() => timer(0, 5000).pipe(exhaustMap(ask))),
  ),
);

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
 * What the signed-in user holds, as rows. All readers share one request, which goes out while somebody reads; the coins
 * of the spot account come from the balances of the assets pages, which also hear of each change.
 */
export const BalanceProvider = {
  instance: {
    getTradeBalanceObservable: (): Observable<ExchangeBalanceV2[]> =>
      fullBalanceOf(localeData.read().locale).values$.pipe(
        distinctUntilChanged((a, b) => spotRowsOf(a) === spotRowsOf(b) && a.prices === b.prices),
        map((snapshot) =>
          spotRowsOf(snapshot).map((row) => toTradeRow(row.coin, row, snapshot.prices?.[row.coin])),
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

    getTotalBalanceOverview: () => snapshots.values$.pipe(map(({ total }) => total ?? noTotal)),

    /** Once, for reports: nothing where it can't be had. */
    retrieveFlattenTradeBalance: () =>
      AssetAPILib.getBalanceV2$().pipe(
        take(1),
        map((snapshot) => {
          const { trade, swap } = BalanceHelper.getBalanceCurrencyOb(rowsOf(snapshot));
          return { balance: snapshot.total, tradeBalance: trade, swapBalance: swap };
        }),
        catchError(() => of({ balance: undefined, tradeBalance: undefined, swapBalance: undefined })),
      ),
  },
};
