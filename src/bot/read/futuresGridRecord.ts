import { GridFuturesTrend, isPriceStop, type ReceivedStopType } from '@/base/trade/orderTypes';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Data, toOptionalText, toRecordList } from '@/network/answer/fields';
import { displayedPairOf, displaySettingsOf, oppositeTrend, type Pair } from './displayedPair';
import { convertFuturesGridFields } from './futuresGridFields';
import { isWaitingForTrigger } from './gridFields';

const oppositeDirection = { '1': '-1', '-1': '1' } as const;

/**
 * Converts prices of the traded pair for display. For coin-margined grids, they are inverted, and lower and upper limits swapped. 0
 * means that no price is set, and stays 0.
 */
const displayPriceConverters = (mode: GridFuturesMode, decimals: Pick<ExchangeSymbol, 'precision'>) => {
  const price = <Price extends string | number>(traded: Price) => parsePriceForMode(traded, decimals, mode);
  return {
    price,
    /** Lower and upper limit of a range. */
    limits: (low: number, high: number): [low: string | number, high: string | number] =>
      mode === GridFuturesMode.coin_m ? [price(high), price(low)] : [price(low), price(high)],
    /** A stop-loss or take-profit. Those that are ratios or amounts stay the same. */
    stop: (stop: number, type: ReceivedStopType) => (isPriceStop(type) ? price(stop) : stop),
  };
};

/**
 * Converts a futures grid. Coin-margined grids are traded at 1 ÷ the displayed price, so the record has both: displayed values end
 * in `ForUI` or `_for_ui`, which mean the same, such as `low` and `lowForUI`, `stop` and `stop_for_ui`. Use the traded ones for
 * requests, the others for views.
 *
 * Some names say little about their fields:
 * - `stop` is the stop-loss, and `stopHigh` the upper stop-loss of a neutral grid, which has one on each side of its range.
 * - `trailing` is the take-profit. It doesn't follow the price.
 * - `condition` is the trigger price at which the grid starts.
 * - `avgOpenPrice` is the break-even price, and `position_open_price` the average entry price.
 */
export const convertFuturesGrid = (data: Data, pair: Pair) => {
  const receivedGrid = convertFuturesGridFields(data);
  // Some servers omit the total cost. It equals the investment, without margin that was added later.
  const totalCost = Number.isNaN(receivedGrid.totalCost)
    ? receivedGrid.quote_investment
    : receivedGrid.totalCost;
  const grid = { ...receivedGrid, totalCost };
  const { mode, customType } = displaySettingsOf(data, pair);
  const isInverted = mode === GridFuturesMode.coin_m;
  const displayedPair = displayedPairOf(pair.base, pair.quote, mode);
  const symbolForUI = SymbolDataProvider.getSymbol(displayedPair.base, displayedPair.quote);
  const displayed = displayPriceConverters(mode, symbolForUI ?? { precision: 2 });
  const [lowForUI, highForUI] = displayed.limits(grid.low, grid.high);
  const [pauseDown, pauseUp] = displayed.limits(grid.trigger_pause_price_down, grid.trigger_pause_price_up);
  const [movingBottom, movingTop] = displayed.limits(grid.moving_bottom, grid.moving_top);

  // "1": the price must rise to the trigger price, "-1": it must fall. When the traded price rises, the inverted one falls.
  const displayedDirection = (direction: '1' | '-1') =>
    isInverted ? oppositeDirection[direction] : direction;
  const triggersOf = (triggers: unknown) =>
    toRecordList(triggers).map((trigger) => {
      const isUp = String(trigger.condition_direction) === '1';
      return {
        ...trigger,
        condition_for_ui: displayed.price(toOptionalText(trigger.condition) ?? ''),
        condition_direction_for_ui: displayedDirection(isUp ? '1' : '-1'),
      };
    });

  return {
    ...grid,
    mode,
    customType,
    // The same under its name in `ui_extra_data`.
    custom_type: customType,
    cate_type: grid.cate_type ?? '',
    isConditionAndNotTriggered: isWaitingForTrigger(data),
    invest_in_triggers: triggersOf(data.invest_in_triggers),
    invest_out_triggers: triggersOf(data.invest_out_triggers),

    symbolForUI,
    trendForUI: isInverted ? oppositeTrend[grid.trend] : grid.trend,

    // Ranges: of the grid, the limits up to which it follows the price, and the prices at which it pauses.
    lowForUI,
    highForUI,
    movingTopForUI: Number(movingTop),
    movingBottomForUI: Number(movingBottom),
    trigger_pause_price_up_for_ui: pauseUp,
    trigger_pause_price_down_for_ui: pauseDown,

    initPriceForUI: displayed.price(grid.initPrice),
    avgOpenPriceForUI: displayed.price(grid.avgOpenPrice),
    position_open_price_for_ui: displayed.price(grid.position_open_price),

    conditionForUI: displayed.price(grid.condition),
    conditionDirectionForUI:
      grid.conditionDirection === '1' || grid.conditionDirection === '-1'
        ? displayedDirection(grid.conditionDirection)
        : undefined,
    // Limit prices of the orders that close the grid at its stop-loss or take-profit.
    loss_stop_limit_price_for_ui: displayed.price(grid.loss_stop_limit_price),
    loss_stop_limit_high_price_for_ui: displayed.price(grid.loss_stop_limit_high_price),
    profit_stop_limit_price_for_ui: displayed.price(grid.profit_stop_limit_price),

    stop_for_ui: displayed.stop(grid.stop, grid.loss_stop_type),
    stopHighForUI: displayed.stop(grid.stopHigh, grid.loss_stop_type),
    // For a neutral grid, the take-profit is a number of trades.
    trailing_for_ui:
      grid.trend === GridFuturesTrend.no_trend
        ? grid.trailing
        : displayed.stop(grid.trailing, grid.profit_stop_type),
  };
};
export type FuturesGridOrder = ReturnType<typeof convertFuturesGrid>;

/**
 * Type of a stop in a grid whose direction is unknown. It can't be displayed as a price then: for a neutral grid, the same number
 * would be a number of trades, and for a short one, a take-profit would be below the current price instead of above it.
 */
const stopTypeWithoutTrend = (type: ReceivedStopType) => (isPriceStop(type) ? 'unknown' : type);

/**
 * Converts the record of a futures grid bot. If the server has sent no known direction, the types of price stops become "unknown".
 * `convertFuturesGrid` doesn't do this, as it also reads hedges and the stops of other bots, which have no direction of their own.
 */
export const convertSingleGrid = (data: Data, pair: Pair): FuturesGridOrder => {
  const grid = convertFuturesGrid(data, pair);
  if (!grid.isTrendUnknown) return grid;
  return {
    ...grid,
    loss_stop_type: stopTypeWithoutTrend(grid.loss_stop_type),
    profit_stop_type: stopTypeWithoutTrend(grid.profit_stop_type),
  };
};
