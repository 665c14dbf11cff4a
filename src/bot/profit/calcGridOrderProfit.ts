import { type BotRecords, kindOf } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { getInnerOrder, recordNamesOf } from '@/bot/read/innerRecords';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import { _calcCMFSAProfit, _calcFSAProfit } from './arbitrageProfit';
import { _calcTrailingStopProfit, calcSmartTradeProfit, coinsProfitOf } from './conditionalProfit';
import { percentOf } from './figures';
import { _calcGridV4FuturesProfit } from './futuresGridProfit';
import { valueGroup } from './groupProfit';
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
// The record contains the profit. Despite its name, `calcGridOrderProfit` calculates it for all types: first the whole profit, with
// one of the `calculators`. Bots that copy another user, the "leader", give that user a share of it when they close, which is then
// deducted by `deductLeaderShare`.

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
  // Arbitrage in the base coin.
  | 'exchangeReverseFSAOrder'
  // Settings of futures martingales: their profit is in `exchangeMTGOrder`.
  | 'exchangeMTGFuturesOrder'
  // Stop-limit orders.
  | 'exchangeStopLimitOrder'
  | 'exchangeSLProOrder'
  // Recurring purchases.
  | 'exchangeAIPOrder'
  | 'exchangeEnhancedAipOrder'
  // Large orders that are split into small ones.
  | 'exchangeTWAPOrder'
  // Earn products.
  | 'exchangeFinancialOrder'
  | 'exchangeBitfinexCertificateOrder';
type Calculators = { [Name in BotRecord]: Calculate<Name> };

/** Calculates the profit, including a leader's share. */
const calculators: Partial<Calculators> = {
  // Grids.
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
  // Single trades that follow the price before they sell.
  exchangeTrailingStopLimitOrder: (record, { order, price }) =>
    _calcTrailingStopProfit(order.isRunning ? { ...record, latestPrice: price } : record, order.state),
  exchangeSmartTradeOrder: (record, { order, price }) =>
    calcSmartTradeProfit(record, { isRunning: order.isRunning, price }),
  // Arbitrage between a coin and its perpetual, which is USDT-margined or coin-margined.
  exchangeFSAOrder: (record, inputs) =>
    _calcFSAProfit(record, arbitrageInputs(inputs, record.swapBase, record.swapQuote)),
  exchangeCMFSAOrder: (record, inputs) =>
    _calcCMFSAProfit(record, arbitrageInputs(inputs, record.swapBase, record.swapQuote)),
  // Rebalanced portfolios.
  exchangeSROrder: (record, inputs) => _calcSRProfit(record, portfolioInputs(inputs)),
  // Martingales.
  exchangeMTGOrder: (record, inputs) => _calcMTGProfit(record, portfolioInputs(inputs)),
  // Copies of traders or signals.
  exchangeSCOrder: withSmartCopyPercents,
  // Several bots under one name.
  exchangeGroupOrder: (group, { order, prices }) =>
    prices ? valueGroup(group, prices, { isClosed: !order.isRunning }) : group,
  // Copies of all bots of a leader.
  exchangeCopyBotOrder: (record, { order, prices }) =>
    prices
      ? {
          ...record,
          group_info: valueGroup(record.group_info, prices, { isClosed: !order.isRunning, isCopy: true }),
        }
      : record,
  // Single futures positions.
  exchangeFSTOrder: (record, inputs) =>
    OrderFSTCalcProfitUtils._calcFutureSmartTradeProfit(record, portfolioInputs(inputs)),
} satisfies Omit<Calculators, RecordWithProfit>;

/** Deducts the leader's share in records without a `totalProfit`. For all others, `withUserProfit` deducts it from that field. */
const shareDeductions: Partial<Calculators> = {
  exchangeTrailingStopLimitOrder: (record, { order }) => ({
    ...record,
    profit: userProfitOf(order, record.profit),
  }),
  exchangeSmartTradeOrder: (record, { order }) => {
    // This record contains the profit as a percentage only.
    const cost = record.average_buy_price * record.buy_amount;
    return { ...record, profitPercent: percentOf(userProfitOf(order, coinsProfitOf(record)), cost) };
  },
  // Without prices, its profit wasn't calculated.
  exchangeCopyBotOrder: (record, { order, prices }) =>
    prices ? { ...record, group_info: withUserProfit(order, record.group_info) } : record,
};

const deductLeaderShare = <Name extends BotRecord>(
  name: Name,
  record: BotRecords[Name],
  inputs: ProfitInputs,
): BotRecords[Name] => {
  const deduct = shareDeductions[name];
  return deduct ? deduct(record, inputs) : withUserProfit(inputs.order, record);
};

const calculate = <Name extends BotRecord>(name: Name, inputs: ProfitInputs): Partial<BotRecords> => {
  const record = inputs.order[name] as BotRecords[Name] | undefined;
  const calc = calculators[name];
  return record && calc ? { [name]: deductLeaderShare(name, calc(record, inputs), inputs) } : {};
};

/** Closing price in the record of a bot. Undefined if records of this type have none. */
const closedPriceOf = (order: ExchangeOrder): number | undefined => {
  const record = getInnerOrder(order);
  return record && 'closedPrice' in record ? Number(record.closedPrice) : undefined;
};

/** Whether the profit of a bot still depends on the latest prices. */
export const dependsOnPrices = (order: ExchangeOrder): boolean => {
  if (order.isRunning) return true;
  // Even after closing, the results of a group's bots are converted into the group's coin.
  const isGroup = kindOf(order.orderType)?.pairSource === 'bots';
  if (isGroup) return true;
  // The server sends 0 if it has no closing price for the bot.
  return closedPriceOf(order) === 0;
};

/** Price at which the bot is valued: the latest price if its profit depends on it, or else its closing price. */
const valuationPriceOf = (order: ExchangeOrder, latestPrice: number | undefined): number => {
  if (dependsOnPrices(order)) return latestPrice || Number.NaN;
  const closingPrice = closedPriceOf(order);
  if (closingPrice !== undefined) return closingPrice;
  if (latestPrice) return latestPrice;
  // The record contains the final profit, which needs no price. `NaN` would make it unknown.
  return 0;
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
