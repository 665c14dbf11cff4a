import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeSymbolTags } from './ExchangeSymbolTags';

type Tagged = Pick<ExchangeSymbol, 'tags'>;

const has =
  (tag: string) =>
  ({ tags }: Tagged): boolean =>
    tags?.includes(tag) ?? false;

/** Tokens of US stocks. */
export const USStocksTokenUtils = {
  isUSStocksTokenLegacy: has(ExchangeSymbolTags.US_STOCK_TOKEN_SPOT_LEGACY),
  isUSStocksTokenSpot: has(ExchangeSymbolTags.US_STOCK_TOKEN_SPOT_OFFICIAL),
  isUSStocksTokenFuture: has(ExchangeSymbolTags.US_STOCK_TOKEN_FUTURE),
};

export const isUSStocksToken = (symbol: Tagged): boolean =>
  Object.values(USStocksTokenUtils).some((isKind) => isKind(symbol));

const backings = {
  isGoldenCoin: has(ExchangeSymbolTags.GOLD_COIN),
  isStableCoin: has(ExchangeSymbolTags.STABLE_COIN),
  isRWAOil: has(ExchangeSymbolTags.RWA_OIL),
};
const realWorldKinds = [...Object.values(backings), isUSStocksToken];

/** Real-world assets: tokens backed by stocks, gold, oil or dollars. */
export const RWAUtils = {
  ...backings,
  isRWA: (symbol: Tagged): boolean => realWorldKinds.some((isKind) => isKind(symbol)),
};
