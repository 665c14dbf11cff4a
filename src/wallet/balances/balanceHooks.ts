import { useIsLogin } from '@/account/state/accountHooks';
import { useUserValue } from '@/base/store/userValue';
import { useLocale } from '@/base/texts/translate';
import { useBalancePolling } from './balancePace';
import type { CoinRow } from './balanceRecords';
import type { ExchangeBalanceV2 } from './balanceRows';
import { findCoin } from './displayRows';
import { fullBalanceOf } from './fullBalance';
import { spotGroupOf } from './mergeBalances';
import { amountIfUnlisted, spotRowsOf, toTradeRow } from './spotRows';

// Spot balances for forms. They share the cached responses of the assets page, but request them less often.

export interface TradeAvailable {
  /** Includes frozen amounts, unlike `baseAvailable`. */
  baseTotalBalance: number;
  baseAvailable: number;
  quoteAvailable: number;
  usdtAvailable: number;
}

const parseBalanceV2toTradeAvailableType = (
  rows: readonly ExchangeBalanceV2[],
  base: string,
  quote: string,
): TradeAvailable => {
  const rowOf = (coin: string) => rows.find(({ currency }) => currency === coin);
  return {
    baseTotalBalance: rowOf(base)?.balance ?? 0,
    baseAvailable: rowOf(base)?.available ?? 0,
    quoteAvailable: rowOf(quote)?.available ?? 0,
    usdtAvailable: rowOf('USDT')?.available ?? 0,
  };
};

/** Balances of some coins, with an empty row for coins that the user doesn't hold. `undefined` for guests and while loading. */
export const useCoinBalances = (coins: readonly string[], active = true): ExchangeBalanceV2[] | undefined => {
  const snapshot = useUserValue(fullBalanceOf(useLocale()), active);
  const isSignedIn = useIsLogin();
  // Stored balances may have been spent since. Forms wait for current ones before they allow orders or suggest a deposit.
  const rows = isSignedIn && !snapshot?.isStored ? spotRowsOf(snapshot) : undefined;
  const balances =
    rows &&
    coins.map((coin) => {
      const row = findCoin(rows, coin) ?? { coin, free: amountIfUnlisted(snapshot) };
      return toTradeRow(coin, row, snapshot?.prices?.[row.coin]);
    });
  // Amounts are `NaN` if the server omits them or a part of the list. They are treated as still loading.
  const areAmountsKnown = balances?.every(({ available }) => !Number.isNaN(available)) ?? false;
  // Until all amounts are known, the balances are requested every few seconds.
  useBalancePolling('always', active && !areAmountsKnown);
  // From then on, the account stream reports changed amounts, but only of coins in the spot group. `rows` also contains meme coins,
  // which have a group of their own. For these, the balances are requested again whenever the stream reports a change of any coin.
  const streamedRows = spotGroupOf(snapshot)?.list as CoinRow[] | undefined;
  const areAllStreamed = coins.every((coin) => findCoin(streamedRows, coin));
  useBalancePolling('afterChanges', active && !areAllStreamed);
  return areAmountsKnown ? balances : undefined;
};

export const useCoinBalance = (coin?: string, active = true): ExchangeBalanceV2 | undefined =>
  useCoinBalances(coin ? [coin] : [], active)?.[0];

/** Balances for the form of a pair. All are 0 while `isLoading`. For guests, `active` must be false, or they load forever. */
export const useAvailableBalance = (active: boolean, base: string, quote: string) => {
  const rows = useCoinBalances([base, quote, 'USDT'], active);
  return {
    ...parseBalanceV2toTradeAvailableType(rows ?? [], base, quote),
    isLoading: active && !rows,
  };
};
