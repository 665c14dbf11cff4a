import { useLocale } from '@/base/texts/translate';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { leverageConvert } from '@/wallet/balances/displayRows';
import { useBalancesFull } from '@/wallet/balances/fullBalance';
import { amountIfUnlisted, spotRowsOf } from '@/wallet/balances/spotRows';
import { AssetAPIImpl } from '@/wallet/coins/assetApi';

// Amounts that the user can withdraw from the spot account. `DW` in names stands for deposits and withdrawals.

/** A coin in the spot account. */
interface WithdrawableRow {
  base: string;
  /** Decimal text, or "NaN" if the server omits the amount. */
  available: string;
  /** Price of one coin; `undefined` if unknown. */
  USDPrice?: Numeric;
}

const textOf = (amount?: Numeric) => new SafeDecimal(orNaN(amount)).toFixed();

/** Whether the balances are loading, and a row for each coin. */
export const useDWCoinsBalance = (): [isLoading: boolean, rows: WithdrawableRow[] | undefined] => {
  const snapshot = useBalancesFull(useLocale());
  const rows = spotRowsOf(snapshot)?.map(({ coin, free }) => ({
    base: coin,
    available: textOf(free),
    USDPrice: snapshot?.prices?.[coin]?.price_in_usd,
  }));
  return [rows === undefined, rows];
};

/**
 * New deposits can be traded at once, but withdrawn only some days later. Until then, only `tPlusNAmount` is available, and
 * `tPlusNLimit` is held back. If `tPlusNAmount` is missing, everything is available.
 */
export const splitAvailable = (available: string, tPlusNAmount?: number | string) => {
  if (tPlusNAmount === undefined || !new SafeDecimal(tPlusNAmount).lessThan(available))
    return { available, tPlusNLimit: '0' };
  return {
    available: textOf(tPlusNAmount),
    tPlusNLimit: new SafeDecimal(available).minus(tPlusNAmount).toFixed(),
  };
};

/**
 * The `tPlusNAmount` of a coin; `undefined` while loading, and for coins whose deposits aren't held back. `days`: how long they are
 * held back, 0 if they aren't.
 */
export const useTPlusNAmount = (coinName: string, days: number) =>
  useQuery({
    key: ['wallet', 'released amount', coinName],
    queryFn: () => new AssetAPIImpl().requestReleasedAmount(coinName),
    enabled: days > 0,
    staleTime: 0,
    refetchInterval: 30_000,
  }).data;

/**
 * Available and held back amount of a coin; `undefined` while loading. The available amount is "NaN" if the server omits it. The
 * user can still submit a typed amount then, as the server checks it, too.
 */
export const useDWCoinBalance = (coin: string, { tPlusNAmount }: { tPlusNAmount?: number | string } = {}) => {
  const snapshot = useBalancesFull(useLocale());
  const [, rows] = useDWCoinsBalance();
  // The names of leveraged tokens differ between balances and pairs.
  const row = rows?.find(({ base }) => leverageConvert(base) === leverageConvert(coin));
  // A coin without a row has no balance, unless the server sent only a part of the list.
  const available = rows ? (row?.available ?? textOf(amountIfUnlisted(snapshot))) : 'NaN';
  return snapshot ? splitAvailable(available, tPlusNAmount) : undefined;
};
