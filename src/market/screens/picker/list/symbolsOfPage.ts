/*
 * Maps a page key to its pairs in the catalogue. Keys in `pages` have their own chooser function;
 * any other key is tried as a quote coin of the spot market and then as a tag. Nothing is cached,
 * so the result reflects the `data` passed in.
 */
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { isCMOrCoinByCoinSymbol } from '@/market/coinMargined/coinMarginedSymbols';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { TickerPageName } from '@/market/screens/list/TickerPageName';
import { leveragedTokens, tagAll } from '@/market/screens/list/tickerTags';
import { isDemoSymbol } from '@/market/screens/search/coins/isDemoSymbol';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';

/** Tab with perpetuals whose quote currency is a coin. */
export const ExtendFirstTab = { FUTURE_COINCOIN: 'FUTURE_COINCOIN' } as const;

const { isFuturesCMSymbol } = SymbolUtils;
/**
 * What passes here is on neither the USDT page, which excludes both coin groups, nor the
 * coin-margined page.
 */
const isAgainstCoin = (symbol: ExchangeSymbol) =>
  isCMOrCoinByCoinSymbol(symbol.symbol) && !isFuturesCMSymbol(symbol);

type Choose = (data: ExchangeSymbolData) => readonly ExchangeSymbol[];

const futures =
  (isListed: (symbol: ExchangeSymbol) => boolean): Choose =>
  ({ futurePSymbolData }) =>
    futurePSymbolData.symbols.filter(isListed);

/**
 * The set drops a pair object that is in both lists; spot pairs stay first.
 */
const spotMarkets = ({ spotSymbolData, memeSymbolData }: ExchangeSymbolData) => [
  ...new Set([...spotSymbolData.symbols, ...memeSymbolData.symbols]),
];

const pages = new Map<string, Choose>([
  [
    TickerPageName.FUTURE_PERPETUAL_USDT,
    futures((symbol) => !isCMOrCoinByCoinSymbol(symbol.symbol) && !isDemoSymbol(symbol)),
  ],
  [TickerPageName.FUTURE_COIN_STANDARD, futures(isFuturesCMSymbol)],
  [ExtendFirstTab.FUTURE_COINCOIN, futures(isAgainstCoin)],
  [TickerPageName.FUTURE_US_STOCK_TOKEN, futures(USStocksTokenUtils.isUSStocksTokenFuture)],
  [
    TickerPageName.RWA_US_STOCK_TOKEN,
    ({ spotSymbolData }) => spotSymbolData.symbols.filter(USStocksTokenUtils.isUSStocksTokenSpot),
  ],
  [TickerPageName.SNAR_LOW_RANK, ({ memeSymbolData }) => memeSymbolData.symbols],
  [tagAll, spotMarkets],
  [leveragedTokens, ({ spotSymbolData }) => spotSymbolData.symbols.filter(({ isLeverage }) => isLeverage)],
]);

/** Pairs of a list. `pageKey`: a page of the market, a quote coin of the spot market, or a tag. */
export const symbolsOfPage = (pageKey: string, data: ExchangeSymbolData): readonly ExchangeSymbol[] => {
  const page = pages.get(pageKey);
  // Fixed pages win over a quote coin or tag with the same name.
  if (page) return page(data);
  const { quotes, symbols } = data.spotSymbolData;
  // With quotes of ['USDT'], the key 'USDT' gives spot pairs only, while 'snarlow' searches the
  // tags of meme coins too. Pairs without tags never match, and an unknown key gives an empty
  // list.
  return quotes.includes(pageKey)
    ? symbols.filter(({ quote }) => quote === pageKey)
    : spotMarkets(data).filter(({ tags }) => tags?.includes(pageKey));
};
