import type { ExchangeSymbolData } from './ExchangeSymbolData';

/**
 * Whether the market of a pair is loaded. Before, a missing pair may still be traded. Takes the pair's key or base. Meme coins are
 * traded like spot pairs, but load separately.
 */
export const isMarketLoaded = (
  { spotSymbolData, memeSymbolData, futurePSymbolData }: ExchangeSymbolData,
  pair: string,
): boolean =>
  (pair.includes('.PERP') ? [futurePSymbolData] : [spotSymbolData, memeSymbolData]).every(
    ({ symbols }) => symbols.length > 0,
  );
