/*
 * Offers the user's balances as streams of rows, from two sources. Spot coins come from the full
 * balances that the assets pages also read, reduced by `spotRowsOf` and emitted only when rows or
 * prices change. Everything else comes from `snapshots`, which starts polling on subscription and
 * starts over on each refresh, as `switchMap` drops the previous poll.
 */
import { distinctUntilChanged, filter, map, type Observable, startWith, switchMap } from 'rxjs';
import { createUserValue } from '@/base/store/userValue';
import { localeData } from '@/base/texts/localeData';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { poll } from '@/trade_api/requests';
import { AssetAPILib } from './AssetAPILib';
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
  isBotAccountLate,
  type PriceRecord,
  spotGroups,
} from './balanceRecords';
import { fullBalanceOf, refreshes } from './fullBalance';

const numberOf = (value?: Numeric) => new SafeDecimal(value).toNumber();

/**
 * Without a row, all three amounts are converted from `undefined`, and without a price, the coin
 * code serves as the full name.
 */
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

/** The coins that can be sold, moved and withdrawn; nothing while they aren't known. */
export const spotRowsOf = (snapshot?: FullBalanceSnapshot): CoinRow[] | undefined => {
  // `undefined` means not known yet, while an empty list means that the account is known to hold
  // nothing. Callers rely on this difference.
  if (!snapshot || isBotAccountLate(snapshot)) return undefined;
  const groups = snapshot.bot_account?.detail ?? [];
  // Takes the groups in the order of `spotGroups`, so that list must keep spot first and memes
  // second. A missing group counts as empty.
  const [spot = [], memes = []] = spotGroups.map(
    (group) => groups.find(({ type }) => type === group)?.list as CoinRow[] | undefined,
  );
  // A coin in both groups is kept once, with its spot row: USDT and WOOF in spot, WOOF and ABC in
  // memes give USDT, WOOF, ABC.
  const listed = new Set(spot.map(({ coin }) => coin));
  return [...spot, ...memes.filter(({ coin }) => !listed.has(coin))];
};

/**
 * Compares row objects by identity and place. `spotRowsOf` builds a new array on each call, so
 * comparing the arrays themselves would report a change every time.
 */
const isSame = (a: readonly CoinRow[] = [], b: readonly CoinRow[] = []) =>
  a.length === b.length && a.every((row, place) => row === b[place]);

/** Everything that the user holds. */
export const snapshots = createUserValue<BalanceSnapshotV2>(() =>
  refreshes.pipe(
    startWith(undefined),
    switchMap(() => poll(5000, AssetAPILib.getBalanceV2$)),
  ),
);

/**
 * Trade and debt are transformed together, as both rows come from one call. The futures account
 * isn't among the rows; `getAllBalanceObservable` returns it separately.
 */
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
    // The locale is read once per call, so a subscriber keeps the language of that moment. Unknown
    // snapshots are filtered out before the comparison, as `isSame` treats `undefined` like an
    // empty list and would hide the first empty account.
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
