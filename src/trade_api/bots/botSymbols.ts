/*
 * Works out which pairs a bot's order involves, so that callers know which prices to ask for, and
 * builds the title of an on-chain grid. An order is turned into base coins, from its group, its
 * coin list or its own `base`, and each coin is joined with the order's quote and market. The list
 * builders gather entries in a fresh array through one helper that drops repeats, so the order of
 * first appearance is kept. Nothing is shared between calls.
 */
import type { Translate } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { kindOf, typesWhere } from '../kinds/kinds';
import type { ExchangeOrder } from '../orders/ExchangeOrder';
import { type Data, recordsOf } from '../orders/fields';
import { getInnerOrder } from '../orders/innerRecords';
import { OrderGroupUtils } from '../profit/groupProfit';
import type { SymbolEntry } from '../profit/prices';

const { limit, market: byMarket } = ExchangeOrderType;

export const MULTI_COIN_ORDER_TYPES_ARR = typesWhere(({ trades }) => trades !== 'pair');

/** The coins that a bot holds or trades, where its record lists them. */
const listedIn = (order: ExchangeOrder): string[] | undefined => {
  const list = kindOf(order.orderType)?.trades;
  // The two remaining words double as field names of the inner record, read below. Undefined means
  // "no list for this kind" and lets callers fall back to `order.base`; an empty list does not.
  if (list !== 'coins' && list !== 'portfolio') return undefined;
  const record: Data = { ...getInnerOrder(order) };
  return recordsOf(record[list]).map(({ base }) => String(base));
};

const addOnce = (entries: SymbolEntry[], entry: SymbolEntry) => {
  // Compared field by field, since equal entries are separate objects. The same pair at another
  // market stays an entry of its own.
  const isThere = entries.some(
    ({ base, quote, market }) => base === entry.base && quote === entry.quote && market === entry.market,
  );
  if (!isThere) entries.push(entry);
};

export const OrderUtils = {
  /** The perpetual on which an arbitrage sells. */
  getFSASwapPair: (order: ExchangeOrder) => {
    // The first record present decides: if it lacks a swap coin, the later ones are not tried.
    const legs = order.exchangeFSAOrder ?? order.exchangeCMFSAOrder ?? order.exchangeReverseFSAOrder;
    return legs?.swapBase && legs.swapQuote
      ? { base: legs.swapBase, quote: legs.swapQuote, exchange: legs.swapExchange ?? '' }
      : undefined;
  },

  getOrderSymbols: (order: ExchangeOrder): SymbolEntry[] => {
    const group = order.exchangeGroupOrder ?? order.exchangeCopyBotOrder?.group_info;
    if (group) return OrderGroupUtils.getOrderSymbolImp(group, order.exchange);
    const entries: SymbolEntry[] = [];
    const bases = listedIn(order) ?? [order.base];
    for (const base of bases) addOnce(entries, { base, quote: order.quote, market: order.exchange ?? '' });
    return entries;
  },

  /** All pairs at whose prices a bot is valued. */
  getPricePairs: (order: ExchangeOrder): SymbolEntry[] => {
    const swap = OrderUtils.getFSASwapPair(order);
    return [
      ...OrderUtils.getOrderSymbols(order).filter(({ base, quote }) => base !== quote),
      ...(swap ? [{ base: swap.base, quote: swap.quote, market: swap.exchange }] : []),
    ];
  },

  getAllSymbolsFromRunningOrderList: (
    orders: readonly ExchangeOrder[],
    marketId: string,
    further: readonly SymbolEntry[] = [],
  ): SymbolEntry[] => {
    const entries: SymbolEntry[] = [];
    for (const order of orders) {
      const { orderType, base, quote, exchangeCopyBotOrder: copy } = order;
      const isSpotOrder = orderType === limit || orderType === byMarket;
      // Plain limit and market orders take the caller's `marketId`; bots keep the market of their
      // own record.
      const own = isSpotOrder ? [{ base, quote, market: marketId }] : OrderUtils.getOrderSymbols(order);
      for (const entry of [...own, ...(copy ? further : [])]) addOnce(entries, entry);
    }
    return entries.filter(({ base, quote }) => base !== quote);
  },

  getAllSymbolsFromHistoryOrderList: (orders: readonly ExchangeOrder[]): SymbolEntry[] => {
    const entries: SymbolEntry[] = [];
    for (const order of orders) {
      // Coins sold down to 0 and the quote itself need no price. With quote USDT and BTC 0.5, ETH
      // 0, USDT 100, only BTC/USDT remains. If nothing remains, the empty array still wins over
      // the fallbacks below.
      const held = order.exchangeSROrder?.coins
        .filter(({ base, currentBaseAmount }) => base !== order.quote && currentBaseAmount !== 0)
        .map(({ base }) => base);
      const bases = held ?? listedIn(order) ?? [order.base];
      for (const base of bases) addOnce(entries, { base, quote: order.quote, market: order.exchange ?? '' });
    }
    return entries;
  },

  /** How a spot grid on coins of a blockchain is called: "PEPE/USDT Meme grid". */
  getOnChainBotTitle: ({
    $st,
    baseDisplay,
    quoteDisplay,
    symbolInfo,
  }: {
    $st: Translate;
    baseDisplay?: string;
    quoteDisplay?: string;
    symbolInfo?: Pick<ExchangeSymbol, 'baseDisplay' | 'quoteDisplay' | 'tags'>;
  }): string => {
    const pair = `${baseDisplay ?? symbolInfo?.baseDisplay ?? ''}/${quoteDisplay ?? symbolInfo?.quoteDisplay ?? ''}`;
    // Without `symbolInfo` this is undefined, so the general on-chain suffix is used.
    const isMeme = symbolInfo && !USStocksTokenUtils.isUSStocksTokenSpot(symbolInfo);
    return `${pair} ${$st(isMeme ? 'meme.grid.order.title.suffix' : 'bot.on.chain.grid.order.title.suffix')}`;
  },
};
