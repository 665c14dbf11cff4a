import { type BotRecords, kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { getInnerOrder, recordNamesOf } from '@/bot/read/innerRecords';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import { _calcCMFSAProfit, _calcFSAProfit } from './arbitrageProfit';
import { _calcTrailingStopProfit, calcSmartTradeProfit } from './conditionalProfit';
import { percentOf } from './figures';
import { _calcGridV4FuturesProfit } from './futuresGridProfit';
import { OrderGroupUtils } from './groupProfit';
import { _calcGridV4FuturesHedgeGridProfit } from './hedgeGridProfit';
import { userProfitOf, withUserProfit } from './leaderShare';
import {
  _calcMTGProfit,
  _calcSRProfit,
  OrderFSTCalcProfitUtils,
  updateFutureOrderPercentValue as withSmartCopyPercents,
} from './portfolioProfit';
import type { Prices } from './prices';
import {
  _calcGridProfitByEarnBase,
  _calcGridProfitByEarnQuote,
  _calcGridV4Profit,
  _calcGridV5Profit,
} from './spotGridProfit';

// A bot is an `ExchangeOrder`: fields that all bots have, and a record for its type, such as `exchangeGridV4Order` for a spot grid.
// The record contains the profit. Despite its name, `calcGridOrderProfit` calculates it for all types.
//
// Bots that copy another user, the "leader", give that user a share of their profit when they close. It is deducted here.

/** Bot and prices for which the profit is calculated. */
interface ProfitInputs {
  order: ExchangeOrder;
  /** Price of the pair, or the closing price of a closed bot. `NaN` if unknown. */
  price: number;
  prices?: Prices;
}
type BotRecord = keyof BotRecords;
type Calculate<Name extends BotRecord> = (record: BotRecords[Name], inputs: ProfitInputs) => BotRecords[Name];

/** Older grids count their profit in either coin of the pair. */
const calcGrid = <Grid extends GridOrder>(grid: Grid, { order, price }: ProfitInputs): Grid => {
  const calc = grid.earnCoin === order.base ? _calcGridProfitByEarnBase : _calcGridProfitByEarnQuote;
  return calc(grid, order.innerStatus, price);
};

const arbitrageInputs = ({ order, price, prices }: ProfitInputs, swapBase?: string, swapQuote?: string) => ({
  isRunning: order.isRunning,
  spotPrice: price,
  swapPrice: prices?.get(`${swapBase}/${swapQuote}`)?.latest,
});
const portfolioInputs = ({ order: { isRunning, quote }, prices }: ProfitInputs) => ({
  isRunning,
  quote,
  prices,
});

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
  exchangeFSAOrder: (record, inputs) =>
    _calcFSAProfit(record, arbitrageInputs(inputs, record.swapBase, record.swapQuote)),
  exchangeCMFSAOrder: (record, inputs) =>
    _calcCMFSAProfit(record, arbitrageInputs(inputs, record.swapBase, record.swapQuote)),
  exchangeSROrder: (record, inputs) => _calcSRProfit(record, portfolioInputs(inputs)),
  exchangeMTGOrder: (record, inputs) => _calcMTGProfit(record, portfolioInputs(inputs)),
  exchangeSCOrder: withSmartCopyPercents,
  exchangeGroupOrder: (group, { order, prices }) =>
    prices ? OrderGroupUtils.__calcOrderGroupProfitImp(group, prices, { isClosed: !order.isRunning }) : group,
  exchangeCopyBotOrder: (record, { order, prices }) => {
    if (!prices) return record;
    const group = OrderGroupUtils.__calcOrderGroupProfitImp(record.group_info, prices, {
      isClosed: !order.isRunning,
      isCopy: true,
    });
    // `calculate` only deducts the leader's share from profits in the record itself, not in `group_info`.
    return { ...record, group_info: withUserProfit(order, group) };
  },
  exchangeFSTOrder: (record, inputs) =>
    OrderFSTCalcProfitUtils._calcFutureSmartTradeProfit(record, portfolioInputs(inputs)),
} satisfies Omit<Calculators, RecordWithProfit>;

const calculate = <Name extends BotRecord>(name: Name, inputs: ProfitInputs): Partial<BotRecords> => {
  const record = inputs.order[name] as BotRecords[Name] | undefined;
  const calc = calculators[name];
  return record && calc ? { [name]: withUserProfit(inputs.order, calc(record, inputs)) } : {};
};

/**
 * Closing price in the record of a bot. 0 means that the bot is valued at the latest price instead. Undefined if records of this
 * type have no closing price.
 */
const closedPriceOf = (order: ExchangeOrder): number | undefined => {
  const record = getInnerOrder(order);
  return record && 'closedPrice' in record ? Number(record.closedPrice) : undefined;
};

/**
 * Whether the profit of a bot still depends on the latest prices. For groups, it does even after closing: the results of their
 * bots are converted into the group's coin.
 */
export const dependsOnPrices = (order: ExchangeOrder): boolean =>
  order.isRunning || kindOf(order.orderType)?.pairSource === 'bots' || closedPriceOf(order) === 0;

/** Price at which the bot is valued: its closing price, if it has one, or else the latest price. */
const valuationPriceOf = (order: ExchangeOrder, latestPrice: number | undefined): number => {
  const closingPrice = order.isRunning ? undefined : closedPriceOf(order);
  if (closingPrice !== undefined && closingPrice !== 0) return closingPrice;
  if (latestPrice) return latestPrice;
  // Without a price, the profit is unknown. But closed bots whose record contains the final profit don't use the price.
  return dependsOnPrices(order) ? Number.NaN : 0;
};

/**
 * Returns a copy of a bot, of any type, with its profit at a price. `prices`: for bots with several coins, by pair. Values that
 * depend on an unknown price are `NaN`.
 */
export const calcGridOrderProfit = (
  order: ExchangeOrder,
  price: number | undefined,
  prices?: Prices,
): ExchangeOrder => {
  const inputs = { order, prices, price: valuationPriceOf(order, price) };
  let result = order;
  for (const name of recordNamesOf(order.orderType))
    // The calculated record has the type of the one that it replaces. `Object.assign` is slower here.
    result = { ...result, ...calculate(name, inputs) } as ExchangeOrder;
  return result;
};
