import {
  BotOrderCloseModel,
  GridFuturesTrend,
  GridStopType,
  type ReceivedStopType,
} from '@/base/trade/orderTypes';
import {
  booleanFields,
  calculatedLaterFields,
  type Data,
  defineRecord,
  enumValue,
  enumWithDefault,
  type Field,
  flag,
  numberOrNaN,
  numberOrZero,
  numbersOrNaN,
  numbersOrZero,
  optionalAmount,
  text,
  texts,
  toEnumValue,
  toNumberOrZero,
  toOptionalText,
  toRecordList,
  totalSinceStart,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { valueAtPrice } from '@/network/number/sums';

// A grid buys and sells a coin at several price levels within a range. The server has several versions of spot grids. Those before
// version 5 can no longer be created, but still run. Records of versions 3 to 5 have additional fields.
//
// A number that the server omits is read as 0 (`…OrZero`) if that means "none", such as no stop-loss. Otherwise it is unknown, and
// read as `NaN` (`…OrNaN`), so that everything calculated from it is unknown, too.

/** Whether the range follows the price. */
export const hasMovingRange = ({ moving_trailing_up_param }: Data) =>
  toNumberOrZero(moving_trailing_up_param) !== 0;

/** Fields of all grids, spot and futures. A text such as "top" is the server's name; the default is the name in snake case. */
export const gridFields = {
  high: numberOrNaN('top'),
  low: numberOrNaN('bottom'),
  /** Number of levels. */
  number: numberOrNaN('row'),
  trend: enumWithDefault(GridFuturesTrend, GridFuturesTrend.no_trend),
  /** The server has sent no direction, or an unsupported one. `trend` must not be displayed or sent then. */
  isTrendUnknown: {
    from: 'trend',
    read: (trend: unknown) => toEnumValue(GridFuturesTrend, trend) === 'unknown',
  },
  /** Stop-loss. */
  stop: numberOrZero('loss_stop'),
  /** Take-profit. Despite its name, it doesn't follow the price. */
  trailing: numberOrZero('profit_stop'),
  ...numbersOrNaN('totalCost', 'leverage'),
  /** Reported grid profit in the quote coin. `gridProfit` is calculated from it. */
  gridProfitOriginal: numberOrNaN('grid_profit'),
  // `trx_…`: numbers of trades, since the start and within 24 hours.
  ...numbersOrNaN('closedPrice', 'trx_history', 'trx_24h'),
  /** Trigger price. */
  condition: numberOrZero(),
  // `totalSinceStart`: 0 if the server sends an empty value, `NaN` if it omits the field.
  profitWithdrawn: totalSinceStart(),
  ...texts('gridType', 'earnCoin', 'conditionDirection', 'cate_type'),
  // 0 until `bot/profit` has calculated them.
  ...calculatedLaterFields(
    'latestPrice',
    'totalProfit',
    'gridProfit',
    'unRealizedProfit',
    'gridProfitPercent',
    'unrealizedProfitPercent',
    'totalProfitPercent',
  ),
};

const baseFields = {
  ...gridFields,
  initBaseAmount: totalSinceStart('base_total_investment'),
  initQuoteAmount: totalSinceStart('quote_total_investment'),
  initPrice: numberOrNaN('open_price'),
  ...numbersOrNaN('baseAmount', 'quoteAmount'),
  // Balance for calculating the profit: without borrowed coins, but with withdrawn profit.
  ...numbersOrNaN('latestBaseAmount', 'latestQuoteAmount'),
  // Fees of completed pairs of trades.
  ...numbersOrZero('pairedFeeInQuote', 'pairedFeeInBase'),
  // Average cost of the bot's coins.
  ...numbersOrZero('avgOpenPrice'),
  // Worst prices for the initial trade.
  ...numbersOrZero('openPositionBuyLimit', 'openPositionSellLimit'),
  ...booleanFields('canRetry'),
  ...texts('loanCoin', 'convertCoin'),
};

/** Whether the bot, or one of its coins, has a trigger price, reached or not. */
export const hasTriggerPrice = (data: Data): boolean =>
  [data, ...toRecordList(data.coins), ...toRecordList(data.portfolio)].some(
    ({ condition }) => toNumberOrZero(condition) > 0,
  );

/** Whether the bot, or one of its coins, has a trigger price that wasn't reached yet. */
export const isWaitingForTrigger = (data: Data): boolean =>
  !flag().read(data.condition_triggered) && hasTriggerPrice(data);

const convertBase = defineRecord(baseFields);

/**
 * Total cost of a grid. If the server omits it, it is calculated from the invested coins at the start price, or at the trigger
 * price while waiting.
 *
 * Grids before version 4 count in the coin that the user has chosen to earn (`earnCoin`), which can be the base coin. Newer ones
 * always count in the quote coin: `base` is undefined for them.
 */
const costOf = (grid: ReturnType<typeof convertBase>, base?: string): number => {
  const { totalCost, initPrice, condition, initBaseAmount, initQuoteAmount, earnCoin } = grid;
  if (!Number.isNaN(totalCost)) return totalCost;
  const startPrice = initPrice === 0 ? condition : initPrice;
  // 0 means that the price is unknown.
  const price = new SafeDecimal(startPrice || Number.NaN);
  const isCountedInBase = earnCoin !== undefined && earnCoin === base;
  if (isCountedInBase)
    return valueAtPrice(initQuoteAmount, new SafeDecimal(1).div(price)).plus(initBaseAmount).toNumber();
  return valueAtPrice(initBaseAmount, price).plus(initQuoteAmount).toNumber();
};

/** Converts the fields that all spot grids share. `pair` is only needed before version 4, see `costOf`. */
export const convertGrid = (data: Data, pair?: { base: string }) => {
  const grid = convertBase(data);
  return {
    ...grid,
    totalCost: costOf(grid, pair?.base),
    isConditionAndNotTriggered: isWaitingForTrigger(data),
  };
};
export type GridOrder = ReturnType<typeof convertGrid>;

const convertGridWithTrend =
  (trend: GridFuturesTrend): typeof convertGrid =>
  (data, pair) => {
    const grid = convertGrid(data, pair);
    return grid.trend === GridFuturesTrend.no_trend ? { ...grid, trend, isTrendUnknown: false } : grid;
  };
/** For types that trade in one direction only. Their records can lack the trend. */
export const convertLongGrid = convertGridWithTrend(GridFuturesTrend.long);
export const convertShortGrid = convertGridWithTrend(GridFuturesTrend.short);

/** Options of a moving range. `movingTrailingUpParam`: how far the price must leave the range before it moves, as a fraction. */
const convertMoving = defineRecord({
  movingTrailingUpParam: numberOrZero(),
  ...texts('movingIndicatorType', 'movingIndicatorInterval', 'movingIndicatorParam'),
});
const movingOf = (data: Data) => {
  const moving = convertMoving(data);
  return { ...moving, movingOpened: moving.movingTrailingUpParam !== 0 };
};

const convertV3Fields = defineRecord({
  // `…Need`: funds for the open orders.
  ...numbersOrZero('baseNeed', 'quoteNeed', 'realizedProfit', 'pausePrice'),
  isTrialFund: flag(),
  // Seconds for which the price must stay beyond the stop-loss or take-profit before the bot closes.
  lossStopDelay: optionalAmount(),
  profitStopDelay: optionalAmount(),
});
export const _convertGridV3ToInnerOrderInfo = (data: Data, pair?: { base: string }) => ({
  ...convertGrid(data, pair),
  ...convertV3Fields(data),
  ...movingOf(data),
});

const convertV4Fields = defineRecord({
  close_sell_model: enumValue(BotOrderCloseModel),
  // Balances at the start.
  ...numbersOrNaN('open_base_amount', 'open_quote_amount'),
  // Balances before the closing sold any coins.
  ...numbersOrNaN('base_amount_before_sell', 'quote_amount_before_sell'),
  // Prices in USDT at which the closing sold the coins.
  ...numbersOrZero('base_sell_price', 'quote_sell_price'),
  // Dollar prices of the quote coin, at the start and at the end.
  ...numbersOrZero('openQuotePrice', 'closed_quote_price'),
  // Price at which the grid is worth its investment, without the profit of its trades.
  ...numbersOrNaN('breakEvenWithoutGridProfit'),
  ...numbersOrZero('openInitPrice', 'close_slippage'),
  /** The grid invests its profit by itself. */
  profitAutoReinvest: flag(),
  // Both are the reinvested profit. `profitReinvest` is undefined if it is 0 or missing, and not used at present.
  profit_reinvest: totalSinceStart(),
  profitReinvest: optionalAmount('profit_reinvest'),
});

export const _convertGridV4ToInnerOrderInfo = (data: Data) => ({
  ...convertGrid(data),
  ...convertV4Fields(data),
  ...movingOf(data),
});
export type GridV4Order = ReturnType<typeof _convertGridV4ToInnerOrderInfo>;

/** Whether a stop is a price, or a profit as a ratio or amount. A missing type means a price. */
const stopType: Field<ReceivedStopType> = {
  read: (value) => toEnumValue(GridStopType, toOptionalText(value) ?? GridStopType.price),
};
export const stopTypeFields = { loss_stop_type: stopType, profit_stop_type: stopType };

const convertV5Fields = defineRecord({
  ...stopTypeFields,
  /** Fraction of the profit that the leader receives. */
  share_ratio: text(),
});
export const _convertGridV5ToInnerOrderInfo = (data: Data) => ({
  ..._convertGridV4ToInnerOrderInfo(data),
  ...convertV5Fields(data),
});
export type GridV5Order = ReturnType<typeof _convertGridV5ToInnerOrderInfo>;
