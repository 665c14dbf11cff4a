import { useState } from 'react';
import { useSlice } from '@/base/store/useSlice';
import type { BotKind } from '@/bot/create/BotKind';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbol, useSymbolInfo } from '@/market/catalogue/useSymbols';
import { isCMOrCoinByCoinSymbol } from '@/market/coinMargined/coinMarginedSymbols';
import { FBSelectedSymbol } from '@/market/selection/FBSelectedSymbol';
import {
  exchangeSymbolInfo,
  futureCoinSymbolInfo,
  futureUsdtSymbolInfo,
} from '@/market/selection/selectedSymbols';
import { ExchangeSymbolType } from '@/network/edition/edition';

const firstPairs = {
  spot: { base: 'BTC', quote: 'USDT' },
  futures: { base: 'BTC.PERP', quote: 'USDT' },
  anyFutures: { base: 'BTC.PERP', quote: 'USDT' },
  coinMargined: { base: 'USDT.PERP', quote: 'BTC' },
} as const;

const isOfMarket = (market: string, { symbol, symbolType }: ExchangeSymbol) => {
  const isFutures = symbolType === ExchangeSymbolType.future_perpetual;
  if (market === 'spot' || market === 'anyFutures') return isFutures === (market !== 'spot');
  return isFutures && isCMOrCoinByCoinSymbol(symbol) === (market === 'coinMargined');
};

/** The pair with which a new bot opens; nothing until the markets are known. `wanted` is that of its seed, or its link, `told`
 * what the page's address tells. */
export const usePairOfKind = (
  { pair: pairOf }: Pick<BotKind, 'pair'>,
  wanted?: { base: string; quote: string },
  told?: string,
): ExchangeSymbol | undefined => {
  // Read once: what the user selects elsewhere later is for the next bot.
  const [chosen] = useState(() => {
    const futures = (FBSelectedSymbol.takeCurrentSpecialSymbol() ?? FBSelectedSymbol.getGFSymbolInfo())
      ?.symbolInfo;
    return {
      spot: undefined,
      futures: futures && !isCMOrCoinByCoinSymbol(futures.symbol) ? futures : undefined,
      anyFutures: futures,
      coinMargined: FBSelectedSymbol.getGFCMSymbolInfo()?.symbolInfo,
    };
  });
  const usdtPair = useSlice(futureUsdtSymbolInfo);
  const selected = {
    spot: useSlice(exchangeSymbolInfo),
    futures: usdtPair,
    anyFutures: usdtPair,
    coinMargined: useSlice(futureCoinSymbolInfo),
  };
  const market = typeof pairOf === 'string' ? pairOf : undefined;
  const usual = typeof pairOf === 'string' ? firstPairs[pairOf] : pairOf;
  const named = useSymbol(wanted?.base, wanted?.quote);
  const first = useSymbol(usual.base, usual.quote);
  const before = useSymbolInfo(told);
  const last = market && before && isOfMarket(market, before) ? before : undefined;
  const pair = named ?? (market && (chosen[market] ?? last ?? selected[market])) ?? first;
  // A selected pair is remembered as it was then: its limits may be others now, or missing.
  return useSymbol(pair?.base, pair?.quote) ?? pair;
};
