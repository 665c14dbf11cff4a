import { GridFuturesTrend, GridStopType, type ReceivedStopType } from '@/base/trade/orderTypes';
import {
  calculatedLaterFields,
  type Data,
  enumWithDefault,
  type Field,
  flag,
  numberOrNaN,
  numberOrZero,
  numbersOrNaN,
  texts,
  toEnumValue,
  toNumberOrZero,
  toOptionalText,
  toRecordList,
  totalSinceStart,
} from '@/network/answer/fields';

// Fields that spot and futures grids have in common. A grid buys and sells a coin at several price levels within a range.
//
// A number that the server omits is read as 0 (`…OrZero`) if that means "none", such as no stop-loss. Otherwise it is unknown, and
// read as `NaN` (`…OrNaN`), so that everything calculated from it is unknown, too.

/** A text such as "top" is the server's name of the field. By default, that is the same name in snake case. */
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

/** Says whether a stop is a price, or a profit as a ratio or amount. A missing type means a price. */
const stopType: Field<ReceivedStopType> = {
  read: (value) => toEnumValue(GridStopType, toOptionalText(value) ?? GridStopType.price),
};
export const stopTypeFields = { loss_stop_type: stopType, profit_stop_type: stopType };

/** Whether the range follows the price. */
export const hasMovingRange = ({ moving_trailing_up_param }: Data) =>
  toNumberOrZero(moving_trailing_up_param) !== 0;

/** Whether the bot, or one of its coins, has a trigger price, reached or not. */
export const hasTriggerPrice = (data: Data): boolean =>
  [data, ...toRecordList(data.coins), ...toRecordList(data.portfolio)].some(
    ({ condition }) => toNumberOrZero(condition) > 0,
  );

/** Whether the bot, or one of its coins, has a trigger price that wasn't reached yet. */
export const isWaitingForTrigger = (data: Data): boolean =>
  !flag().read(data.condition_triggered) && hasTriggerPrice(data);
