import type { Translate } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { kindOf, typesWhere } from '@/bot/kinds/kinds';
import { OrderGroupUtils } from '@/bot/profit/OrderGroupUtils';
import type { SymbolEntry } from '@/bot/profit/prices';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import { StableCoin } from '@/market/ticker/StableCoin';
import { type Data, toRecordList } from '@/network/answer/fields';
import type { ExchangeOrder } from './ExchangeOrder';
import { getInnerOrder } from './innerRecords';
import { gridSinceV4 } from './newerGrids';
import { isFuturesCopy } from './smartCopyRecord';

const { limit, market: marketOrder } = ExchangeOrderType;

// `OrderUtils` returns two lists of pairs for a bot:
//
// - `getOrderSymbols`: the pairs that it trades. If the user has chosen several coins for it, these are all of them
//   (`listedCoinsOf`).
// - `getPricePairs`: the pairs whose prices are needed to calculate its value. A rebalancing bot only needs those of the coins that
//   it holds at present (`heldCoinsOf`). Other bots can need more than they trade, such as the price of their profit in dollars.

/** Types of bots that trade several pairs. */
export const MULTI_COIN_ORDER_TYPES_ARR = typesWhere(({ pairSource }) => pairSource !== 'pair');

/** Coins that a bot with several coins can trade, without removed ones. Undefined for bots with a single pair. */
const listedCoinsOf = (order: ExchangeOrder): string[] | undefined => {
  // `pairSource` says where the server lists the pairs of this type. "coins" and "portfolio" are the fields that contain the list.
  const pairSource = kindOf(order.orderType)?.pairSource;
  if (pairSource !== 'coins' && pairSource !== 'portfolio') return undefined;
  const record: Data = { ...getInnerOrder(order) };
  const isFutures = isFuturesCopy(order.exchangeSCOrder);
  return toRecordList(record[pairSource])
    .filter(({ isDeleted }) => isDeleted !== true)
    .map(({ base, tradeBase = base }) =>
      // The record can omit the suffix of perpetuals.
      isFutures ? String(tradeBase).replace(/(\.PERP)?$/, '.PERP') : String(tradeBase),
    );
};

/** Coins that a rebalancing bot currently holds. Only these need a price. Undefined for other types. */
const heldCoinsOf = ({ exchangeSROrder: basket, quote }: ExchangeOrder): string[] | undefined =>
  basket?.coins
    .filter(({ base, currentBaseAmount }) => base !== quote && currentBaseAmount !== 0)
    .map(({ base }) => base);

/** Coin whose prices convert other coins to dollars. */
export const dollarCoin = 'USDT';
/**
 * Whether a grid with a quote coin such as BTC also shows its profit in dollars. Newer spot grids do, and locked grids
 * (`locked_order`), whose coins the user can't withdraw before the end of a term.
 */
const needsDollarPrice = (order: ExchangeOrder): boolean =>
  !StableCoin.includes(order.quote) &&
  (order.exchangeGridV4FuturesOrder?.locked_order === true || gridSinceV4(order) !== undefined);

const addOnce = (entries: SymbolEntry[], entry: SymbolEntry) => {
  const isIncluded = entries.some(
    ({ base, quote, market }) => base === entry.base && quote === entry.quote && market === entry.market,
  );
  if (!isIncluded) entries.push(entry);
};

export const OrderUtils = {
  /** Perpetual of an arbitrage. */
  getFSASwapPair: (order: ExchangeOrder) => {
    const legs = order.exchangeFSAOrder ?? order.exchangeCMFSAOrder ?? order.exchangeReverseFSAOrder;
    return legs?.swapBase && legs.swapQuote
      ? { base: legs.swapBase, quote: legs.swapQuote, exchange: legs.swapExchange ?? '' }
      : undefined;
  },

  /** Pairs that a bot trades. For a group, those of its bots. */
  getOrderSymbols: (order: ExchangeOrder): SymbolEntry[] => {
    const group = order.exchangeGroupOrder ?? order.exchangeCopyBotOrder?.group_info;
    if (group) return OrderGroupUtils.getOrderSymbolImp(group, order.exchange);
    const entries: SymbolEntry[] = [];
    const bases = listedCoinsOf(order) ?? [order.base];
    for (const base of bases) addOnce(entries, { base, quote: order.quote, market: order.exchange ?? '' });
    return entries;
  },

  /** Pairs whose prices are needed to value a bot. */
  getPricePairs: (order: ExchangeOrder): SymbolEntry[] => {
    const swap = OrderUtils.getFSASwapPair(order);
    const { quote, exchange: market = '' } = order;
    const heldPairs = heldCoinsOf(order)?.map((base) => ({ base, quote, market }));
    return [
      ...(heldPairs ?? OrderUtils.getOrderSymbols(order).filter((pair) => pair.base !== pair.quote)),
      ...(swap ? [{ base: swap.base, quote: swap.quote, market: swap.exchange }] : []),
      // An empty market id stands for the app's own exchange.
      ...(needsDollarPrice(order) ? [{ base: quote, quote: dollarCoin, market: '' }] : []),
    ];
  },

  // No page uses the three functions below at present.

  /** Pairs of running bots and spot orders. `copiedPairs` are added for copy bots. */
  getAllSymbolsFromRunningOrderList: (
    orders: readonly ExchangeOrder[],
    marketId: string,
    copiedPairs: readonly SymbolEntry[] = [],
  ): SymbolEntry[] => {
    const entries: SymbolEntry[] = [];
    for (const order of orders) {
      const { orderType, base, quote, exchangeCopyBotOrder: copy } = order;
      const isSpotOrder = orderType === limit || orderType === marketOrder;
      const orderPairs = isSpotOrder
        ? [{ base, quote, market: marketId }]
        : OrderUtils.getOrderSymbols(order);
      for (const entry of [...orderPairs, ...(copy ? copiedPairs : [])]) addOnce(entries, entry);
    }
    return entries.filter(({ base, quote }) => base !== quote);
  },

  /** Pairs of closed bots. For rebalancing bots, only those of the coins that they still held. */
  getAllSymbolsFromHistoryOrderList: (orders: readonly ExchangeOrder[]): SymbolEntry[] => {
    const entries: SymbolEntry[] = [];
    for (const order of orders) {
      const bases = heldCoinsOf(order) ?? listedCoinsOf(order) ?? [order.base];
      for (const base of bases) addOnce(entries, { base, quote: order.quote, market: order.exchange ?? '' });
    }
    return entries;
  },

  /** Name of a spot grid for on-chain coins, such as "PEPE/USDT Meme grid". */
  getOnChainBotTitle: ({
    $st: st,
    baseDisplay,
    quoteDisplay,
    symbolInfo,
  }: {
    $st: Translate;
    baseDisplay?: string;
    quoteDisplay?: string;
    symbolInfo?: Pick<ExchangeSymbol, 'baseDisplay' | 'quoteDisplay' | 'tags'>;
  }): string => {
    const pairName = `${baseDisplay ?? symbolInfo?.baseDisplay ?? ''}/${quoteDisplay ?? symbolInfo?.quoteDisplay ?? ''}`;
    // Besides meme coins, the on-chain market has tokens of US stocks.
    const isMeme = symbolInfo && !USStocksTokenUtils.isUSStocksTokenSpot(symbolInfo);
    return `${pairName} ${st(isMeme ? 'meme.grid.order.title.suffix' : 'bot.on.chain.grid.order.title.suffix')}`;
  },
};
