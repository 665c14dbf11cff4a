/*
 * Works out what a bot has gained at a given price. An order group goes to its own calculation;
 * for other orders the entry function settles which price counts, finds the inner record that
 * belongs to the order type and runs the calculator listed for it. The result replaces that one
 * record in a copy of the order. A separate check tells callers whether a new price can still
 * change anything.
 */
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ExchangeOrder } from '../orders/ExchangeOrder';
import { numberOf } from '../orders/fields';
import { innerNameOf, type InnerName, type InnerRecords } from '../orders/innerRecords';
import type { GridOrder } from '../orders/kinds/spotGrids';
import { _calcCMFSAProfit, _calcFSAProfit } from './arbitrageProfit';
import { _calcTrailingStopProfit, calcSmartTradeProfit } from './conditionalProfit';
import { _calcGridV4FuturesHedgeGridProfit, _calcGridV4FuturesProfit } from './futuresGridProfit';
import { OrderGroupUtils } from './groupProfit';
import {
  _calcMTGProfit,
  _calcSRProfit,
  OrderFSTCalcProfitUtils,
  updateFutureOrderPercentValue,
} from './portfolioProfit';
import type { Prices } from './prices';
import {
  _calcGridProfitByEarnBase,
  _calcGridProfitByEarnQuote,
  _calcGridV4Profit,
  _calcGridV5Profit,
} from './spotGridProfit';

interface Moment {
  order: ExchangeOrder;
  /** Of the pair; what the bot closed at once it has ended. */
  price: number;
  /**
   * Without these, order groups and copy bots stay as they are, and arbitrage bots get no swap
   * price.
   */
  prices?: Prices;
}
/**
 * Takes and returns the same kind of record, so that the result can stand in its input's place.
 */
type Calculate<Name extends InnerName> = (record: InnerRecords[Name], moment: Moment) => InnerRecords[Name];

/** Older grids count their profit in either coin of their pair. */
const calcGrid = <Grid extends GridOrder>(grid: Grid, { order, price }: Moment): Grid => {
  // Anything other than the base coin, a missing earnCoin included, counts as earning in quote.
  const calc = grid.earnCoin === order.base ? _calcGridProfitByEarnBase : _calcGridProfitByEarnQuote;
  return calc(grid, order.innerStatus, price);
};

/**
 * The pair's own price serves as the spot price, while the swap price is looked up under the swap
 * pair's name. It is undefined when no prices were given or the pair isn't among them.
 */
const arbitrageMoment = ({ order, price, prices }: Moment, swapBase?: string, swapQuote?: string) => ({
  isRunning: order.isRunning,
  spotPrice: price,
  swapPrice: prices?.get(`${swapBase}/${swapQuote}`)?.latest,
});
/**
 * The single price is left out: these bots are valued from the prices by pair.
 */
const portfolioMoment = ({ order: { isRunning, quote }, prices }: Moment) => ({ isRunning, quote, prices });

/** How the profit of each record is worked out; one that isn't here comes with its profit. */
const calculators: { [Name in InnerName]?: Calculate<Name> } = {
  exchangeGridOrder: calcGrid,
  exchangeGridClassicOrder: calcGrid,
  exchangeGridProOrder: calcGrid,
  exchangeIGOrder: calcGrid,
  exchangeShortGridOrder: calcGrid,
  exchangeLoanGridOrder: calcGrid,
  exchangeLeverageGridOrder: calcGrid,
  exchangeLeverageShortGridOrder: calcGrid,
  exchangeFutureGridOrder: calcGrid,
  exchangeGridV3Order: calcGrid,
  exchangeGridV4Order: (grid, { order, price }) =>
    _calcGridV4Profit(grid, order.innerStatus, price, order.isRunning),
  exchangeGridV5Order: (grid, { order, price }) =>
    _calcGridV5Profit(grid, order.innerStatus, price, order.isRunning),
  exchangeGridV4FuturesOrder: (grid, { order: { innerStatus, isRunning, msg }, price }) =>
    _calcGridV4FuturesProfit(grid, { innerStatus, isRunning, msg, price }),
  exchangeGridV4FuturesHedgeGridOrder: (hedge, { price }) => _calcGridV4FuturesHedgeGridProfit(hedge, price),
  // A price of 0 gives way to the latest price that the record itself carries.
  exchangeTrailingStopLimitOrder: (record, { order, price }) =>
    _calcTrailingStopProfit({ ...record, latestPrice: price || record.latestPrice }, order.state),
  exchangeSmartTradeOrder: (record, { order: { isRunning }, price }) =>
    calcSmartTradeProfit(record, { isRunning, price }),
  exchangeFSAOrder: (record, moment) =>
    _calcFSAProfit(record, arbitrageMoment(moment, record.swapBase, record.swapQuote)),
  exchangeCMFSAOrder: (record, moment) =>
    _calcCMFSAProfit(record, arbitrageMoment(moment, record.swapBase, record.swapQuote)),
  exchangeSROrder: (record, moment) => _calcSRProfit(record, portfolioMoment(moment)),
  exchangeMTGOrder: (record, moment) => _calcMTGProfit(record, portfolioMoment(moment)),
  exchangeSCOrder: updateFutureOrderPercentValue,
  exchangeCopyBotOrder: (record, { prices }) =>
    prices
      ? { ...record, group_info: OrderGroupUtils.__calcOrderGroupProfitImp(record.group_info, prices) }
      : record,
  exchangeFSTOrder: (record, moment) =>
    OrderFSTCalcProfitUtils._calcFutureSmartTradeProfit(record, portfolioMoment(moment)),
};

/**
 * Gives a piece to spread over the order, such as { exchangeGridV4Order: ... }. It is empty when
 * the order lacks the record or no calculator is listed, and the order then keeps the profits it
 * came with.
 */
const calculate = <Name extends InnerName>(name: Name, moment: Moment): Partial<InnerRecords> => {
  const record = moment.order[name] as InnerRecords[Name] | undefined;
  const calc = calculators[name];
  return record && calc ? { [name]: calc(record, moment) } : {};
};

/** At which price a bot has ended; 0 where its record doesn't tell. */
const closedPriceOf = (order: ExchangeOrder): number => {
  const name = innerNameOf(order.orderType);
  const record = name && order[name];
  return record && 'closedPrice' in record ? numberOf(record.closedPrice) : 0;
};

/**
 * These count as priced even after they have ended, with no look at a closing price.
 */
const groups: ReadonlySet<string> = new Set([ExchangeOrderType.order_group, ExchangeOrderType.copy_bot]);
/** Whether latest prices still change what a bot has gained. */
export const isPriced = (order: ExchangeOrder): boolean => {
  if (order.isRunning || groups.has(order.orderType)) return true;
  const name = innerNameOf(order.orderType);
  // An ended bot is still priced only if its record has a closedPrice that reads as 0, because the
  // calculation then falls back to the current price. A record without that field is not priced.
  return name !== undefined && 'closedPrice' in (order[name] ?? {}) && closedPriceOf(order) === 0;
};

/**
 * The order with its profits worked out at a price, as a new record. Prices of further coins, by pair, serve bots that hold
 * several.
 */
export const calcGridOrderProfit = (order: ExchangeOrder, price: number, prices?: Prices): ExchangeOrder => {
  if (order.orderType === ExchangeOrderType.order_group)
    return prices ? OrderGroupUtils._calcOrderGroupProfit(order, prices) : order;
  const own = innerNameOf(order.orderType);
  // At a price of 105, a running bot is valued at 105, an ended one with a closing price of 98 at
  // 98, and an ended one with a closing price of 0 at 105 again.
  if (!own) return order;
  // Whatever the price is now, what has ended is worth what it closed at.
  const moment = { order, prices, price: order.isRunning ? price : closedPriceOf(order) || price };
  // Futures martingales are valued in exchangeMTGOrder whatever name the lookup gives, though
  // their closing price is still read from the record that the lookup names.
  const name = order.orderType === ExchangeOrderType.futures_martingale ? 'exchangeMTGOrder' : own;
  return { ...order, ...calculate(name, moment) };
};
