import { useMemo } from 'react';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { ExchangeSymbolType } from '@/network/edition/edition';
import type { ExchangeSymbol } from './ExchangeSymbol';
import { useSymbolInfo } from './useSymbols';

const readKey = (key: string) => {
  const [base = '', quote = ''] = key.split('/');
  // Unlike in the catalogue, the base doesn't end in ".PERP".
  return { base: base.split('.')[0] ?? '', quote, perpetual: key.includes('.PERP') };
};

const defaultSymbol = (
  key: string,
  { base, quote, perpetual }: ReturnType<typeof readKey>,
): ExchangeSymbol => ({
  symbol: key,
  base,
  quote,
  baseDisplay: base,
  quoteDisplay: quote,
  precision: getFuturesCoinPrecision(quote),
  amount: 4,
  originData: {},
  isDefault: true,
  ...(perpetual && { symbolType: ExchangeSymbolType.future_perpetual }),
});

/** Parses base, quote and type from a pair's key, such as "BTC.PERP/USDT". */
export const useDefaultSymbolDisplay = (key: string) => useMemo(() => readKey(key), [key]);

/** Returns the pair of a key. If the catalogue lacks it, a default record suffices to show positions and orders. */
export const useSymbolWithDefault = (key: string): ExchangeSymbol => {
  const display = useDefaultSymbolDisplay(key);
  return useSymbolInfo(key) ?? defaultSymbol(key, display);
};
