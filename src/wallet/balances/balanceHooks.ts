import { useIsLogin } from '@/account/state/accountHooks';
import { useLocale } from '@/base/texts/translate';
import type { ExchangeBalanceV2 } from './balanceRows';
import { spotRowsOf, toTradeRow, unlistedAmount } from './spotRows';
import { useBalancesFull } from './fullBalance';
import { findCoin } from './sections';

// The spot balances that forms show. They follow the balances of the assets pages: one request feeds all.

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
  const snapshot = useBalancesFull(useLocale(), active);
  const isSignedIn = useIsLogin();
  const rows = spotRowsOf(snapshot);
  if (!rows || !isSignedIn) return undefined;
  const balances = coins.map((coin) => {
    const row = findCoin(rows, coin) ?? { coin, free: unlistedAmount(snapshot) };
    return toTradeRow(coin, row, snapshot?.prices?.[row.coin]);
  });
  // An amount that the server has left out is as unknown as before its answer.
  return balances.some(({ available }) => Number.isNaN(available)) ? undefined : balances;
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
