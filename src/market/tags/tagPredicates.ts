import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeSymbolTags } from './ExchangeSymbolTags';

type TaggedPair = Pick<ExchangeSymbol, 'tags'>;

const hasTag =
  (tag: string) =>
  ({ tags }: TaggedPair): boolean =>
    tags?.includes(tag) ?? false;

/** Tokens of US stocks. "Legacy" ones were first listed as a topic of the meme coin market. */
export const USStocksTokenUtils = {
  isUSStocksTokenLegacy: hasTag(ExchangeSymbolTags.US_STOCK_TOKEN_SPOT_LEGACY),
  isUSStocksTokenSpot: hasTag(ExchangeSymbolTags.US_STOCK_TOKEN_SPOT_OFFICIAL),
  isUSStocksTokenFuture: hasTag(ExchangeSymbolTags.US_STOCK_TOKEN_FUTURE),
};

export const isUSStocksToken = (symbol: TaggedPair): boolean =>
  Object.values(USStocksTokenUtils).some((isKind) => isKind(symbol));

const backingChecks = {
  isGoldenCoin: hasTag(ExchangeSymbolTags.GOLD_COIN),
  isStableCoin: hasTag(ExchangeSymbolTags.STABLE_COIN),
  isRWAOil: hasTag(ExchangeSymbolTags.RWA_OIL),
};
const realWorldAssetChecks = [...Object.values(backingChecks), isUSStocksToken];

/** Real-world assets: tokens backed by stocks, gold, oil or dollars. */
export const RWAUtils = {
  ...backingChecks,
  isRWA: (symbol: TaggedPair): boolean => realWorldAssetChecks.some((isKind) => isKind(symbol)),
};
