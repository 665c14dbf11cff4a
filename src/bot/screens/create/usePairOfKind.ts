import { useState } from 'react';
import { useSlice } from '@/base/store/useSlice';
import type { BotKind } from '@/bot/create/BotKind';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolInfo } from '@/market/catalogue/useSymbols';
import { FBSelectedSymbol } from '@/market/selection/FBSelectedSymbol';
import {
  exchangeSymbolInfo,
  futureCoinSymbolInfo,
  futureUsdtSymbolInfo,
} from '@/market/selection/selectedSymbols';

const firstPairs = { spot: 'BTC/USDT', futures: 'BTC.PERP/USDT', coinMargined: 'USDT.PERP/BTC' } as const;

/** The pair with which a new bot opens; nothing until the markets are known. `wanted` is that of its seed, or its link. */
export const usePairOfKind = (
  { pair }: Pick<BotKind, 'pair'>,
  wanted?: { base: string; quote: string },
): ExchangeSymbol | undefined => {
  // Read once: what the user selects elsewhere later is for the next bot.
  const [chosen] = useState(() => ({
    spot: undefined,
    futures: (FBSelectedSymbol.takeCurrentSpecialSymbol() ?? FBSelectedSymbol.getGFSymbolInfo())?.symbolInfo,
    coinMargined: FBSelectedSymbol.getGFCMSymbolInfo()?.symbolInfo,
  }));
  const selected = {
    spot: useSlice(exchangeSymbolInfo),
    futures: useSlice(futureUsdtSymbolInfo),
    coinMargined: useSlice(futureCoinSymbolInfo),
  };
  const market = typeof pair === 'string' ? pair : undefined;
  const named = typeof pair === 'string' ? wanted : pair;
  const byName = useSymbolInfo(named && `${named.base}/${named.quote}`);
  const first = useSymbolInfo(market && firstPairs[market]);
  return byName ?? (market && (chosen[market] ?? selected[market])) ?? first;
};
