import { type BotRecords, kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { getInnerOrder, innerNamesOf } from '@/bot/read/innerRecords';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import { _calcCMFSAProfit, _calcFSAProfit } from './arbitrageProfit';
import { _calcTrailingStopProfit, calcSmartTradeProfit } from './conditionalProfit';
import { percentOf } from './figures';
import { _calcGridV4FuturesHedgeGridProfit, _calcGridV4FuturesProfit } from './futuresGridProfit';
import { OrderGroupUtils } from './groupProfit';
import { userProfitOf, withUserProfit } from './leaderShare';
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

/** Bot and prices for which the profit is calculated. */
interface Moment {
  order: ExchangeOrder;
  /** Price of the pair, or the closing price of a closed bot. `NaN` if unknown. */
  price: number;
  prices?: Prices;
}
type BotRecord = keyof BotRecords;
type Calculate<Name extends BotRecord> = (record: BotRecords[Name], moment: Moment) => BotRecords[Name];

/** Older grids count their profit in either coin of the pair. */
const calcGrid = <Grid extends GridOrder>(grid: Grid, { order, price }: Moment): Grid => {
  const calc = grid.earnCoin === order.base ? _calcGridProfitByEarnBase : _calcGridProfitByEarnQuote;
  return calc(grid, order.innerStatus, price);
};

const arbitrageMoment = ({ order, price, prices }: Moment, swapBase?: string, swapQuote?: string) => ({
  isRunning: order.isRunning,
  spotPrice: price,
  swapPrice: prices?.get(`${swapBase}/${swapQuote}`)?.latest,
});
const portfolioMoment = ({ order: { isRunning, quote }, prices }: Moment) => ({ isRunning, quote, prices });

/** Records that already contain their profit, or have none. For all others, there is a calculator below. */
type RecordWithProfit =
  | 'exchangeReverseFSAOrder'
  | 'exchangeMTGFuturesOrder'
  | 'exchangeStopLimitOrder'
  | 'exchangeSLProOrder'
  | 'exchangeAIPOrder'
  | 'exchangeEnhancedAipOrder'
  | 'exchangeTWAPOrder'
  | 'exchangeFinancialOrder'
  | 'exchangeBitfinexCertificateOrder';
type Calculators = { [Name in BotRecord]: Calculate<Name> };

const calculators: Partial<Calculators> = {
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
  exchangeTrailingStopLimitOrder: (record, { order, price }) => {
    const result = _calcTrailingStopProfit(
      order.isRunning ? { ...record, latestPrice: price } : record,
      order.state,
    );
    // `calculate` deducts the leader's share from `totalProfit` only, which this record doesn't have.
    return { ...result, profit: userProfitOf(order, result.profit) };
  },
  exchangeSmartTradeOrder: (record, { order, price }) => {
    const result = calcSmartTradeProfit(record, { isRunning: order.isRunning, price });
    // The record has a percentage only, so the leader's share is deducted from the profit that it stands for.
    const cost = result.average_buy_price * result.buy_amount;
    return {
      ...result,
      profitPercent: percentOf(userProfitOf(order, (cost * result.profitPercent) / 100), cost),
    };
  },
  exchangeFSAOrder: (record, moment) =>
    _calcFSAProfit(record, arbitrageMoment(moment, record.swapBase, record.swapQuote)),
  exchangeCMFSAOrder: (record, moment) =>
    _calcCMFSAProfit(record, arbitrageMoment(moment, record.swapBase, record.swapQuote)),
  exchangeSROrder: (record, moment) => _calcSRProfit(record, portfolioMoment(moment)),
  exchangeMTGOrder: (record, moment) => _calcMTGProfit(record, portfolioMoment(moment)),
  exchangeSCOrder: updateFutureOrderPercentValue,
  exchangeGroupOrder: (group, { order, prices }) =>
    prices ? OrderGroupUtils.__calcOrderGroupProfitImp(group, prices, { isClosed: !order.isRunning }) : group,
  exchangeCopyBotOrder: (record, { order, prices }) =>
    // The profit is in `group_info`, where `calculate` doesn't deduct the leader's share.
    prices
      ? {
          ...record,
          group_info: withUserProfit(
            order,
            OrderGroupUtils.__calcOrderGroupProfitImp(record.group_info, prices, {
              isClosed: !order.isRunning,
              isCopy: true,
            }),
          ),
        }
      : record,
  exchangeFSTOrder: (record, moment) =>
    OrderFSTCalcProfitUtils._calcFutureSmartTradeProfit(record, portfolioMoment(moment)),
} satisfies Omit<Calculators, RecordWithProfit>;

const calculate = <Name extends BotRecord>(name: Name, moment: Moment): Partial<BotRecords> => {
  const record = moment.order[name] as BotRecords[Name] | undefined;
  const calc = calculators[name];
  return record && calc ? { [name]: withUserProfit(moment.order, calc(record, moment)) } : {};
};

/** Closing price of a bot. 0 if the latest price applies, undefined if its type has none. */
const closedPriceOf = (order: ExchangeOrder): number | undefined => {
  const record = getInnerOrder(order);
  return record && 'closedPrice' in record ? Number(record.closedPrice) : undefined;
};

/**
 * Whether the profit of a bot still depends on the latest prices. For groups, it does even after closing: the results of their
 * bots are converted into the group's coin.
 */
export const dependsOnPrices = (order: ExchangeOrder): boolean =>
  order.isRunning || kindOf(order.orderType)?.trades === 'bots' || closedPriceOf(order) === 0;

/**
 * Returns a copy of the bot with its profit at a price. `prices`: for bots with several coins, by pair. Values that depend on an
 * unknown price are `NaN`.
 */
export const calcGridOrderProfit = (
  order: ExchangeOrder,
  price: number | undefined,
  prices?: Prices,
): ExchangeOrder => {
  // Closed bots are valued at their closing price.
  const closingPrice = order.isRunning ? undefined : closedPriceOf(order);
  // A missing price makes the profit unknown, unless the bot has closed and its result no longer depends on prices.
  const livePrice = price || (dependsOnPrices(order) ? Number.NaN : 0);
  const moment = {
    order,
    prices,
    price: closingPrice === undefined || closingPrice === 0 ? livePrice : closingPrice,
  };
  let result = order;
  for (const name of innerNamesOf(order.orderType))
    // The calculated record has the type of the one that it replaces. `Object.assign` is slower here.
    result = { ...result, ...calculate(name, moment) } as ExchangeOrder;
  return result;
};
