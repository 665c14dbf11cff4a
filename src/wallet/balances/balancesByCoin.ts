import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { AssetAPILib } from './AssetAPILib';
import type { BalancesCoins, CoinRow } from './balanceRecords';
import { combineAccountBalances } from './displayRows';

export const useBalancesCoins = (app_lang: string, active = true) =>
  useQuery({
    key: ['wallet', 'coins', app_lang],
    queryFn: () => AssetAPILib.getBalancesCoins(app_lang),
    enabled: active,
    refetchInterval: 5000,
  });

/** Optional fields such as debts count as 0. */
const sum = (amounts: (Numeric | undefined)[]) =>
  SafeDecimal.sum(0, ...amounts.map((amount) => amount ?? 0)).toFixed();

/** Adds up the fields that make up the total amount of a coin. Omits free and frozen amounts, which the list doesn't show. */
const mergeRows = (a: CoinRow, b: CoinRow): CoinRow => ({
  coin: a.coin,
  assets: sum([a.assets, b.assets]),
  debts: sum([a.debts, b.debts]),
  unrealized_pnl: sum([a.unrealized_pnl, b.unrealized_pnl]),
});

/** One row per coin across all accounts, and the total value in USDT: "NaN" if an account's value is missing. */
export const allCoinsOf = ({ prices, bot_account, trader_account }: BalancesCoins) => {
  const groups = [bot_account, trader_account].flatMap((account) => account?.detail ?? []);
  const coins = new Map<string, CoinRow>();
  // The servers use either name for the rows of an account.
  for (const row of groups.flatMap(({ list, balances }) => list ?? balances ?? [])) {
    const existingRow = coins.get(row.coin);
    coins.set(row.coin, existingRow ? mergeRows(existingRow, row) : row);
  }
  return {
    data: combineAccountBalances(prices, [...coins.values()]),
    total: SafeDecimal.sum(0, ...groups.map(({ total_in_usdt }) => orNaN(total_in_usdt))).toFixed(),
  };
};
