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

/**
 * Used if the user has selected no pair of the market yet. "futures" are dollar-margined, "anyFutures" also coin-margined.
 * Coin-margined pairs are inverted: the one of bitcoin trades dollars for BTC.
 */
const defaultPairs = {
  spot: { base: 'BTC', quote: 'USDT' },
  futures: { base: 'BTC.PERP', quote: 'USDT' },
  anyFutures: { base: 'BTC.PERP', quote: 'USDT' },
  coinMargined: { base: 'USDT.PERP', quote: 'BTC' },
} as const;
type Market = keyof typeof defaultPairs;

const isOfMarket = (market: Market, { symbol, symbolType }: ExchangeSymbol) => {
  const isFutures = symbolType === ExchangeSymbolType.future_perpetual;
  if (market === 'spot') return !isFutures;
  if (market === 'anyFutures') return isFutures;
  return isFutures && isCMOrCoinByCoinSymbol(symbol) === (market === 'coinMargined');
};

/** Pairs that the user selected last in forms for new bots, by market. */
const takePairsSelectedForBots = (): Record<Market, ExchangeSymbol | undefined> => {
  // Another page can have set a pair for the next form only: `take…` returns and removes it.
  const lastSelection = FBSelectedSymbol.takeCurrentSpecialSymbol() ?? FBSelectedSymbol.getGFSymbolInfo();
  // Either dollar-margined or coin-margined.
  const lastFuturesPair = lastSelection?.symbolInfo;
  const isDollarMargined = lastFuturesPair !== undefined && !isCMOrCoinByCoinSymbol(lastFuturesPair.symbol);
  return {
    // Only futures pairs are remembered.
    spot: undefined,
    futures: isDollarMargined ? lastFuturesPair : undefined,
    anyFutures: lastFuturesPair,
    // Forms that require a coin-margined pair remember their own.
    coinMargined: FBSelectedSymbol.getGFCMSymbolInfo()?.symbolInfo,
  };
};

/**
 * Initial pair of the form for a new bot. Undefined until the markets have loaded. Returns the first that exists of:
 * 1. `requestedPair`: the pair of the copied bot, or the one that the page which opened the form has chosen
 * 2. the futures pair that the user selected last for a bot, which isn't stored
 * 3. `addressPair`: the pair in the browser's address, which replaces the second one after a reload
 * 4. the pair that the user selected last on the trading page
 * 5. a default pair
 *
 * Some kinds of bots trade a single pair. For them, only the first and the last apply.
 */
export const usePairOfKind = (
  { pair: marketOrPair }: Pick<BotKind, 'pair'>,
  requestedPair?: { base: string; quote: string },
  addressPair?: string,
): ExchangeSymbol | undefined => {
  // Read once, as later selections on other pages apply to the next bot.
  const [selectedForBots] = useState(takePairsSelectedForBots);
  const usdtPair = useSlice(futureUsdtSymbolInfo);
  // Pairs selected on the trading pages.
  const tradedPairs = {
    spot: useSlice(exchangeSymbolInfo),
    futures: usdtPair,
    anyFutures: usdtPair,
    coinMargined: useSlice(futureCoinSymbolInfo),
  };
  // Undefined for kinds with a single pair, which ignore what the user has selected.
  const market = typeof marketOrPair === 'string' ? marketOrPair : undefined;
  const defaultPair = typeof marketOrPair === 'string' ? defaultPairs[marketOrPair] : marketOrPair;
  const requestedSymbol = useSymbol(requestedPair?.base, requestedPair?.quote);
  const defaultSymbol = useSymbol(defaultPair.base, defaultPair.quote);
  const pairInAddress = useSymbolInfo(addressPair);
  const addressSymbol =
    market && pairInAddress && isOfMarket(market, pairInAddress) ? pairInAddress : undefined;
  const selectedPair = market && (selectedForBots[market] ?? addressSymbol ?? tradedPairs[market]);
  const pair = requestedSymbol ?? selectedPair ?? defaultSymbol;
  // The stored pair may contain outdated limits.
  return useSymbol(pair?.base, pair?.quote) ?? pair;
};
