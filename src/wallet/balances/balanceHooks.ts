import { useIsLogin } from '@/account/state/accountHooks';
import { useUserValue } from '@/base/store/userValue';
import { useLocale } from '@/base/texts/translate';
import { useBalancePace } from './balancePace';
import type { CoinRow } from './balanceRecords';
import type { ExchangeBalanceV2 } from './balanceRows';
import { fullBalanceOf } from './fullBalance';
import { spotGroupOf } from './mergeBalances';
import { findCoin } from './sections';
import { spotRowsOf, toTradeRow, unlistedAmount } from './spotRows';

// The spot balances that forms show. They share the answers that the assets pages ask for, and ask for less.

export interface TradeAvailable {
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

/** How much of some coins the user holds; one of which there is none has an empty row. Nothing until that is known. */
export const useCoinBalances = (coins: readonly string[], active = true): ExchangeBalanceV2[] | undefined => {
  const snapshot = useUserValue(fullBalanceOf(useLocale()), active);
  const isSignedIn = useIsLogin();
  // What the last run was told may have been spent since: nobody should be sent to add money, or order with what is gone.
  const rows = isSignedIn && !snapshot?.isStored ? spotRowsOf(snapshot) : undefined;
  const balances =
    rows &&
    coins.map((coin) => {
      const row = findCoin(rows, coin) ?? { coin, free: unlistedAmount(snapshot) };
      return toTradeRow(coin, row, snapshot?.prices?.[row.coin]);
    });
  // An amount that the server has left out is as unknown as before its answer.
  const isKnown = balances?.every(({ available }) => !Number.isNaN(available)) ?? false;
  const told = spotGroupOf(snapshot)?.list as CoinRow[] | undefined;
  useBalancePace('always', active && !isKnown);
  useBalancePace('afterChanges', active && !coins.every((coin) => findCoin(told, coin)));
  return isKnown ? balances : undefined;
};

export const useCoinBalance = (coin?: string, active = true): ExchangeBalanceV2 | undefined =>
  useCoinBalances(coin ? [coin] : [], active)?.[0];

/** What a pair's form may use: all 0 until that is known, which `isLoading` tells. */
export const useAvailableBalance = (active: boolean, base: string, quote: string) => {
  const rows = useCoinBalances([base, quote, 'USDT'], active);
  return {
    ...parseBalanceV2toTradeAvailableType(rows ?? [], base, quote),
    isLoading: active && !rows,
  };
};
