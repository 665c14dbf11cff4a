import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import {
  type CoinRow,
  type FullBalanceSnapshot,
  hasMoreSpotRows,
  isGroupUnknown,
  MainGroupTypeEnum,
  type PriceRecord,
  spotGroups,
} from './balanceRecords';
import { type ExchangeBalanceV2, pricesOf } from './balanceRows';

/** Missing coins count as 0. Missing required numbers are `NaN`: see `readBalances`. */
const numberOf = (value: Numeric = 0) => new SafeDecimal(value).toNumber();

/** Without a `row`, the balance is 0; without a `price`, the prices are `NaN`. */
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

/** Coins that can be sold, transferred and withdrawn. `undefined` while unknown. */
export const spotRowsOf = (snapshot?: FullBalanceSnapshot): CoinRow[] | undefined => {
  if (!snapshot || isGroupUnknown(snapshot, MainGroupTypeEnum.spot)) return undefined;
  // The servers list the coins of the spot account in `bot_account`.
  const groups = snapshot.bot_account?.detail ?? [];
  const [spot = [], memes = []] = spotGroups.map(
    (group) => groups.find(({ type }) => type === group)?.list as CoinRow[] | undefined,
  );
  const spotCoins = new Set(spot.map(({ coin }) => coin));
  // A coin in both groups is listed once.
  return [...spot, ...memes.filter(({ coin }) => !spotCoins.has(coin))];
};

/**
 * Balance of a coin that is missing in `spotRowsOf`: 0, or `NaN` if the server sent only a part of the list. Meaningless while
 * `spotRowsOf` returns `undefined`.
 */
export const amountIfUnlisted = (snapshot?: FullBalanceSnapshot): number => {
  const groups = snapshot?.bot_account?.detail ?? [];
  return groups.some(hasMoreSpotRows) ? Number.NaN : 0;
};
