import type { PlainMessageId } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { ExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { isCMOrCoinByCoinSymbol } from '@/market/coinMargined/coinMarginedSymbols';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { isDemoSymbol } from '@/market/screens/search/coins/isDemoSymbol';
import { MarketMenuNS } from '@/market/tags/MarketMenuNS';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import { filterSymbolsByTag } from './filterSymbolsByTag';
import { TickerPageName } from './TickerPageName';
import { leveragedTokens, spotTagConfig, tagAll, tagConfig } from './tickerTags';

/** A list of pairs on the market page or in a picker. */
export interface MarketList {
  id: string;
  /** If undefined, views show the id: it is the name of a quote coin, or a tag that the app doesn't know. */
  title?: PlainMessageId;
  symbols: readonly ExchangeSymbol[];
}

/** List of perpetuals that trade one coin for another. */
export const ExtendFirstTab = { FUTURE_COINCOIN: 'FUTURE_COINCOIN' } as const;

type SelectPairs = (data: ExchangeSymbolData) => readonly ExchangeSymbol[];

interface ListDefinition {
  id: string;
  /** Id in the server's menus. */
  menuId?: string;
  title?: PlainMessageId;
  pairs: SelectPairs;
}

const { isFuturesCMSymbol } = SymbolUtils;
const { PerpMainUsdtM, PerpMainCoinM, PerpMainCoinFutures, PerpMainStockToken, SpotMainStockToken } =
  MarketMenuNS.MarketMenuId;

const futuresWhere =
  (isListed: (symbol: ExchangeSymbol) => boolean): SelectPairs =>
  ({ futurePSymbolData }) =>
    futurePSymbolData.symbols.filter(isListed);

const spotAndMemePairs = ({ spotSymbolData, memeSymbolData }: ExchangeSymbolData) => [
  ...new Set([...spotSymbolData.symbols, ...memeSymbolData.symbols]),
];

const withTag =
  (tag: string): SelectPairs =>
  (data) =>
    filterSymbolsByTag(spotAndMemePairs(data), { tag });

/** Lists that can't be selected by their tag, as the pairs have another one or none. */
const pairsByTag = new Map<string, SelectPairs>([
  [tagAll, (data) => filterSymbolsByTag(spotAndMemePairs(data), {})],
  [leveragedTokens, ({ spotSymbolData }) => spotSymbolData.symbols.filter(({ isLeverage }) => isLeverage)],
]);

const definitions: readonly ListDefinition[] = [
  // Perpetuals with a margin in dollars, such as "BTC.PERP/USDT".
  {
    id: TickerPageName.FUTURE_PERPETUAL_USDT,
    menuId: PerpMainUsdtM,
    title: 'picker_usdt_m',
    pairs: futuresWhere((symbol) => !isCMOrCoinByCoinSymbol(symbol.symbol) && !isDemoSymbol(symbol)),
  },
  // With a margin in the traded coin: "USDT.PERP/BTC" is displayed as BTC/USDT.
  {
    id: TickerPageName.FUTURE_COIN_STANDARD,
    menuId: PerpMainCoinM,
    title: 'picker_coin_m',
    pairs: futuresWhere(isFuturesCMSymbol),
  },
  // With a margin in another coin, such as "ETH.PERP/BTC".
  {
    id: ExtendFirstTab.FUTURE_COINCOIN,
    menuId: PerpMainCoinFutures,
    title: 'picker_coin_futures',
    pairs: futuresWhere((symbol) => isCMOrCoinByCoinSymbol(symbol.symbol) && !isFuturesCMSymbol(symbol)),
  },
  {
    id: TickerPageName.FUTURE_US_STOCK_TOKEN,
    menuId: PerpMainStockToken,
    title: 'picker_stocks',
    pairs: futuresWhere(USStocksTokenUtils.isUSStocksTokenFuture),
  },
  {
    id: TickerPageName.RWA_US_STOCK_TOKEN,
    menuId: SpotMainStockToken,
    title: 'picker_stocks',
    pairs: ({ spotSymbolData }) => spotSymbolData.symbols.filter(USStocksTokenUtils.isUSStocksTokenSpot),
  },
  // Meme coins.
  { id: TickerPageName.SNAR_LOW_RANK, pairs: ({ memeSymbolData }) => memeSymbolData.symbols },
  ...[...tagConfig, ...spotTagConfig].map(({ tag, ...list }) => ({
    id: tag,
    pairs: pairsByTag.get(tag) ?? withTag(tag),
    ...list,
  })),
];

const definitionsById = new Map(
  definitions.flatMap((list) => [[list.id, list] as const, [list.menuId ?? list.id, list] as const]),
);

/** Title of a list, by its id or its id in the server's menus. */
export const listTitleOf = (id: string) => definitionsById.get(id)?.title;

/** Returns a list by its id, its id in the server's menus, or a quote coin of the spot market. Other ids are tags of pairs. */
export const marketListOf = (id: string, data: ExchangeSymbolData): MarketList => {
  const list = definitionsById.get(id);
  const { quotes, symbols } = data.spotSymbolData;
  if (!list && quotes.includes(id)) return { id, symbols: symbols.filter(({ quote }) => quote === id) };
  return { id, title: list?.title, symbols: (list?.pairs ?? withTag(id))(data) };
};
