import type { FormatNum } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, type ReceivedStopType } from '@/base/trade/orderTypes';
import { unknownText } from '@/bot/card/figureTexts';
import { closeOrderTypes, isProfitStop, profitStops } from '@/bot/grid/stopKinds';
import { isPositive } from '@/bot/isPositive';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import type { Numeric } from '@/network/number/SafeDecimal';

// Short texts for the take-profit and stop-loss of a futures grid. All prices are displayed ones: those of coin-margined pairs are
// inverted, in fields that end in `ForUI` or `_for_ui`.

/** Fields of a futures grid with its take-profit and stop-loss. */
export type GridStops = Pick<
  FuturesGridOrder,
  | 'trendForUI'
  | 'symbolForUI'
  | 'profit_stop_type'
  | 'trailing_for_ui'
  | 'profit_stop_limit_price_for_ui'
  | 'profitStopDelay'
  | 'loss_stop_type'
  | 'stop_for_ui'
  | 'stopHighForUI'
  | 'loss_stop_limit_price_for_ui'
  | 'loss_stop_limit_high_price_for_ui'
  | 'lossStopDelay'
>;

interface Stop {
  type: 'tp' | 'sl';
  trend: string;
  stopType: ReceivedStopType;
  /** Level of the stop: a profit or a price, as `stopType` says, or a number of trades for the take-profit of a neutral grid. */
  triggeredValue?: Numeric;
  /** Second stop-loss of a neutral grid, above its range. `triggeredValue` is then the one below. */
  triggeredHighValue?: Numeric;
  /** Limit prices of the closing orders, only used with the type `price_limit`. */
  limitPrice?: Numeric;
  limitHighPrice?: Numeric;
  precision?: number;
  $num: FormatNum;
}

/** Both stop-loss prices of a neutral grid, the upper one first. */
const twoPrices = (up: string, down: string) =>
  [up && `${up} (${$st('grid_futures_sl_stop_up')})`, down && `${down} (${$st('grid_futures_sl_stop_down')})`]
    .filter(Boolean)
    .join('\n');

const tradeCountText = (count?: Numeric) =>
  isPositive(count) ? `${count} ${$st('trade_wallet_hot_card_txs')}` : '';

/** Text for a take-profit or stop-loss. Empty if not set, and "--" if its type is unknown. */
export const getTPOrSLStr = (stop: Stop): string => {
  const { stopType, triggeredValue, triggeredHighValue, precision, $num: num } = stop;
  if (isProfitStop(stopType))
    return Number(triggeredValue) ? profitStops[stopType].shortText(triggeredValue ?? 0, num) : '';
  if (stopType === 'unknown') return Number(triggeredValue) || Number(triggeredHighValue) ? unknownText : '';

  const hasLimitOrder = closeOrderTypes[stopType] === 'limit';
  const format = (price?: Numeric) =>
    isPositive(price)
      ? num(price, { precision: precision ?? 'default', pad: true, subscriptZeros: true })
      : '';
  const priceText = (price?: Numeric, limit?: Numeric) =>
    hasLimitOrder && isPositive(limit)
      ? $st('futures_grid_stop_at_limit', { price: format(price), limit: format(limit) })
      : format(price);
  const mainPriceText = priceText(triggeredValue, stop.limitPrice);

  const isNeutral = stop.trend === GridFuturesTrend.no_trend;
  if (!isNeutral) return mainPriceText;
  if (stop.type === 'sl') return twoPrices(priceText(triggeredHighValue, stop.limitHighPrice), mainPriceText);
  // A neutral grid takes its profit after a number of trades, unless it closes with a limit order, which needs a price.
  return hasLimitOrder ? mainPriceText : tradeCountText(triggeredValue);
};

/** Texts for both stops of a grid. Empty if not set. */
export const stopsOf = (grid: GridStops, num: FormatNum) => {
  const commonFields = { trend: grid.trendForUI, precision: grid.symbolForUI?.precision, $num: num };
  // The names of these fields are misleading: `trailing` is the take-profit, and `stop` the stop-loss.
  const { trailing_for_ui: takeProfitLevel, stop_for_ui: stopLossLevel } = grid;
  return {
    takeProfit: getTPOrSLStr({
      ...commonFields,
      type: 'tp',
      stopType: grid.profit_stop_type,
      triggeredValue: takeProfitLevel,
      limitPrice: grid.profit_stop_limit_price_for_ui,
    }),
    stopLoss: getTPOrSLStr({
      ...commonFields,
      type: 'sl',
      stopType: grid.loss_stop_type,
      triggeredValue: stopLossLevel,
      triggeredHighValue: grid.stopHighForUI,
      limitPrice: grid.loss_stop_limit_price_for_ui,
      limitHighPrice: grid.loss_stop_limit_high_price_for_ui,
    }),
  };
};
