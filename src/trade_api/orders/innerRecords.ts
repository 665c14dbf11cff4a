/*
 * Decides which extra records an order of a given kind carries and how each is read from the
 * server's data. One table maps a record's field name to its converter, and a second maps a kind
 * to the field names it uses. Converting an order looks up its kind in the second table and runs
 * the converters found through the first. The record types are derived from the converter table,
 * so the types follow when a converter changes.
 */
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { Data } from './fields';
import { convertArbitrage, convertCoinMarginedArbitrage, convertReverseArbitrage } from './kinds/arbitrages';
import {
  convertAip,
  convertSmartTrade,
  convertStopLimit,
  convertStopLimitPro,
  convertTrailingStop,
  convertTwap,
} from './kinds/conditionalOrders';
import { _convertToBitfinexCertificateOrderInfo } from './kinds/financialBots';
import { convertFuturesGrid, convertHedgeGrid } from './kinds/futuresGrids';
import { _convertFSTOrderInfo } from './kinds/futuresSmartTrade';
import { _convertGroupOrderInfo, convertCopyBot } from './kinds/orderGroups';
import {
  convertEnhancedAip,
  convertFuturesMartingale,
  convertMartingale,
  convertSmartCopy,
  convertSmartRebalance,
} from './kinds/portfolios';
import {
  _convertGridV3ToInnerOrderInfo,
  _convertGridV4ToInnerOrderInfo,
  _convertGridV5ToInnerOrderInfo,
  convertGrid,
} from './kinds/spotGrids';
import type { CustomOrder } from './CustomOrder';

/**
 * The pair is handed to each converter along with the data. Those that don't need it simply
 * declare one parameter, which TypeScript accepts.
 */
type Convert = (data: Data, pair: { base: string; quote: string }) => object;

/** The field of an order that holds what only its kind has, and how that is read. */
const converters = {
  exchangeGridOrder: convertGrid,
  exchangeGridClassicOrder: convertGrid,
  exchangeGridProOrder: convertGrid,
  exchangeGridV3Order: _convertGridV3ToInnerOrderInfo,
  exchangeGridV4Order: _convertGridV4ToInnerOrderInfo,
  exchangeGridV5Order: _convertGridV5ToInnerOrderInfo,
  exchangeIGOrder: convertGrid,
  exchangeShortGridOrder: convertGrid,
  exchangeLoanGridOrder: convertGrid,
  exchangeLeverageGridOrder: convertGrid,
  exchangeLeverageShortGridOrder: convertGrid,
  exchangeFutureGridOrder: convertGrid,
  exchangeGridV4FuturesOrder: convertFuturesGrid,
  exchangeGridV4FuturesHedgeGridOrder: convertHedgeGrid,
  exchangeStopLimitOrder: convertStopLimit,
  exchangeTrailingStopLimitOrder: convertTrailingStop,
  exchangeSLProOrder: convertStopLimitPro,
  exchangeAIPOrder: convertAip,
  exchangeEnhancedAipOrder: convertEnhancedAip,
  exchangeTWAPOrder: convertTwap,
  exchangeSmartTradeOrder: convertSmartTrade,
  exchangeMTGOrder: convertMartingale,
  exchangeMTGFuturesOrder: convertFuturesMartingale,
  exchangeSROrder: convertSmartRebalance,
  exchangeSCOrder: convertSmartCopy,
  exchangeFSTOrder: _convertFSTOrderInfo,
  exchangeFSAOrder: convertArbitrage,
  exchangeCMFSAOrder: convertCoinMarginedArbitrage,
  exchangeReverseFSAOrder: convertReverseArbitrage,
  exchangeCopyBotOrder: convertCopyBot,
  exchangeGroupOrder: _convertGroupOrderInfo,
  exchangeBitfinexCertificateOrder: _convertToBitfinexCertificateOrderInfo,
  // Earn products read their own data.
  exchangeFinancialOrder: (data: Data) => data,
} satisfies Record<string, Convert>;

/**
 * Works because the table uses satisfies instead of a type annotation: each entry keeps its own
 * return type, where an annotation would flatten them all to object.
 */
type BotRecords = { [Name in keyof typeof converters]: ReturnType<(typeof converters)[Name]> };
/**
 * The custom order is added by hand since it has no converter to derive a type from.
 */
export type InnerRecords = BotRecords & { exchangeCustomOrder: CustomOrder };
/**
 * Wider than the keys of the converter table by exchangeCustomOrder, so a name must be checked for
 * that one before it is used to look up a converter.
 */
export type InnerName = keyof InnerRecords;

/** Which of them belongs to each kind; the first one is the kind's own. */
const namesByKind: Record<ExchangeOrderType, readonly InnerName[]> = {
  limit: ['exchangeCustomOrder'],
  market: ['exchangeCustomOrder'],
  post: ['exchangeCustomOrder'],
  // Orders by hand on the perpetual market have records of their own.
  market_qty: [],
  market_amt: [],
  ats: [],
  futures_lite: ['exchangeFSTOrder'],
  trailingBuy: [],
  trailingSell: [],
  stopLimit: ['exchangeStopLimitOrder'],
  trailingStop: ['exchangeTrailingStopLimitOrder'],
  stop_limit_pro: ['exchangeSLProOrder'],
  grid: ['exchangeGridOrder'],
  gridClassic: ['exchangeGridClassicOrder'],
  gridPro: ['exchangeGridProOrder'],
  gridV3: ['exchangeGridV3Order'],
  gridV4: ['exchangeGridV4Order'],
  grid_v5: ['exchangeGridV5Order'],
  ig: ['exchangeIGOrder'],
  gridShort: ['exchangeShortGridOrder'],
  gridLoan: ['exchangeLoanGridOrder'],
  gridLeverage: ['exchangeLeverageGridOrder'],
  gridLeverageShort: ['exchangeLeverageShortGridOrder'],
  gridFuture: ['exchangeFutureGridOrder'],
  future_grid_v4: ['exchangeGridV4FuturesOrder'],
  future_hedge_grid: ['exchangeGridV4FuturesHedgeGridOrder'],
  aip: ['exchangeAIPOrder'],
  enhanced_aip: ['exchangeEnhancedAipOrder'],
  twap: ['exchangeTWAPOrder'],
  martingale: ['exchangeMTGOrder'],
  futures_martingale: ['exchangeMTGFuturesOrder', 'exchangeMTGOrder'],
  smart_rebalance: ['exchangeSROrder'],
  smart_copy: ['exchangeSCOrder'],
  smartTrade: ['exchangeSmartTradeOrder'],
  futures_smart_trade: ['exchangeFSTOrder'],
  fsa: ['exchangeFSAOrder'],
  cm_fsa: ['exchangeCMFSAOrder'],
  reverse_fsa: ['exchangeReverseFSAOrder'],
  copy_bot: ['exchangeCopyBotOrder'],
  dual_auto: ['exchangeFinancialOrder'],
  bitfinex_certificate: ['exchangeBitfinexCertificateOrder'],
  order_group: ['exchangeGroupOrder'],
};

/**
 * Typed as a set of unknown so that has() accepts a value of any type without a cast.
 */
const kinds: ReadonlySet<unknown> = new Set(Object.values(ExchangeOrderType));
/**
 * Narrows a loose value, such as a type sent by a server, before it is used as a key of the tables
 * here.
 */
export const isOrderKind = (type: unknown): type is ExchangeOrderType => kinds.has(type);

/**
 * For futures_martingale this is exchangeMTGFuturesOrder, the first of its two, so the order in
 * the lists matters. An empty list gives undefined. A string that has no row at all would throw at
 * the index, so check loose values first.
 */
export const innerNameOf = (kind: ExchangeOrderType): InnerName | undefined => namesByKind[kind][0];

/**
 * Runs each listed converter on the same data: futures_martingale gets both
 * exchangeMTGFuturesOrder and exchangeMTGOrder, and market_qty gets an empty object. The custom
 * order is skipped because the table has no function to call for it, so limit also gives an empty
 * object. The cast gives the differing converters one common signature to be called by.
 */
export const convertInnerRecords = (
  kind: ExchangeOrderType,
  data: Data,
  pair: { base: string; quote: string },
): Partial<InnerRecords> =>
  Object.fromEntries(
    namesByKind[kind].flatMap((name) =>
      name === 'exchangeCustomOrder' ? [] : [[name, (converters[name] as Convert)(data, pair)]],
    ),
  );
