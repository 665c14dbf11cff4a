import { useState } from 'react';
import { useSlice } from '@/base/store/useSlice';
import type { BotKind } from '@/bot/create/BotKind';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbol } from '@/market/catalogue/useSymbols';
import { isCMOrCoinByCoinSymbol } from '@/market/coinMargined/coinMarginedSymbols';
import { FBSelectedSymbol } from '@/market/selection/FBSelectedSymbol';
import {
  exchangeSymbolInfo,
  futureCoinSymbolInfo,
  futureUsdtSymbolInfo,
} from '@/market/selection/selectedSymbols';

const firstPairs = {
  spot: { base: 'BTC', quote: 'USDT' },
  futures: { base: 'BTC.PERP', quote: 'USDT' },
  anyFutures: { base: 'BTC.PERP', quote: 'USDT' },
  coinMargined: { base: 'USDT.PERP', quote: 'BTC' },
} as const;

/** The pair with which a new bot opens; nothing until the markets are known. `wanted` is that of its seed, or its link. */
export const usePairOfKind = (
  { pair: pairOf }: Pick<BotKind, 'pair'>,
  wanted?: { base: string; quote: string },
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
  const pair = named ?? (market && (chosen[market] ?? selected[market])) ?? first;
  // A selected pair is remembered as it was then: its limits may be others now, or missing.
  return useSymbol(pair?.base, pair?.quote) ?? pair;
};
