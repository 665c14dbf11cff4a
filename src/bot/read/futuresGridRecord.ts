import {
  GridFuturesTrend,
  isPriceStop,
  OrderInnerStatus,
  type ReceivedStopType,
} from '@/base/trade/orderTypes';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { pairText } from '@/market/pair/coinName';
import { futuresModeOf } from '@/market/pair/futuresModeOf';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import {
  booleanFields,
  calculatedLaterFields,
  type Data,
  defineRecord,
  enumValue,
  flag,
  numberOrNaN,
  numberOrZero,
  numbersOrNaN,
  numbersOrZero,
  optionalAmount,
  parseJsonRecord,
  text,
  texts,
  time,
  toNumberOrZero,
  toOptionalText,
  toRecordList,
  toTimestamp,
  totalSinceStart,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { isRecord } from '@/network/values';
import { convertState, isRunningState } from '@/order/orderState';
import { gridFields, isWaitingForTrigger, stopTypeFields } from './spotGridRecord';

interface Pair {
  base: string;
  quote: string;
}

/**
 * Display settings that the app has stored with a futures grid. Bots created by other clients may have none. `customType` is
 * "hedging" for coin-margined grids that can't be liquidated, as their debt never exceeds their coins; otherwise "normal".
 */
export const displaySettingsOf = (data: Data, { base, quote }: Pair) => {
  const { mode, custom_type } = parseJsonRecord(data.ui_extra_data);
  return {
    // `coin_m` is the name in older versions of the app.
    mode:
      mode === 'coin_m' || mode === GridFuturesMode.coin_m
        ? GridFuturesMode.coin_m
        : futuresModeOf(base, quote),
    customType: toOptionalText(custom_type) ?? 'normal',
  };
};

/** Displayed pair of a futures grid. Of the coin-margined pair "USDT.PERP/BTC", it is "BTC.PERP" and "USDT". */
export const displayedPairOf = (base: string, quote: string, mode: GridFuturesMode) => {
  const isInverted = mode === GridFuturesMode.coin_m;
  return isInverted ? { base: `${quote}.PERP`, quote: base.split('.')[0] ?? base } : { base, quote };
};

// The server has the same names in snake case, unless an argument says otherwise: `stopHigh` is its `loss_stop_high`.
const convertFields = defineRecord({
  ...gridFields,
  /** Upper stop-loss of a neutral grid. */
  stopHigh: numberOrZero('loss_stop_high'),
  initPrice: numberOrNaN('open_price'),
  /** Same as `quote_investment`. */
  initQuoteAmount: numberOrNaN('quote_investment'),
  /** Delays in seconds. */
  lossStopDelay: optionalAmount(),
  profitStopDelay: optionalAmount(),
  ...stopTypeFields,
  // `position` is negative for shorts, `avgOpenPrice` the break-even price, `margin_balance` without the unrealized
  // profit, `unlock_…` released at the end, and `usdt_investment` the investment in dollars at the time of payment.
  ...numbersOrNaN('quote_investment', 'unlock_quote_amount', 'usdt_investment', 'extra_margin'),
  ...numbersOrNaN(
    'position',
    // Part of the position that a reached stop has closed so far.
    'closed_base_amount',
    'position_open_price',
    'margin_balance',
    'quote_amount_sell',
    'quote_amount_before_sell',
    'avgOpenPrice',
  ),
  // `openQuotePrice` and `closed_quote_price` are dollar prices of the quote coin at the start and at the end.
  ...numbersOrZero(
    'loss_stop_limit_price',
    'loss_stop_limit_high_price',
    'profit_stop_limit_price',
    'trigger_pause_price_up',
    'trigger_pause_price_down',
    'openQuotePrice',
    'openInitPrice',
    'closed_quote_price',
    'unlock_usdt_amount',
    'moving_top',
    'moving_bottom',
    'close_slippage',
  ),
  /** Total profit that was reinvested, before a leader's share. Negative if losses have reduced the investment. */
  profitReinvest: totalSinceStart(),
  /** Profit that was paid out when the position was reduced. Negative for losses. */
  profit_reduce: totalSinceStart(),
  // 0 means that the grid can't be liquidated; missing if unknown.
  ...texts('estimate_liquidation_price_up', 'estimate_liquidation_price_down'),
  ...texts(
    'close_order_type',
    'investment_from',
    'invest_coin',
    'ui_invest_coin',
    'profit_stop_sell_model',
    'loss_stop_sell_model',
  ),
  // `locked_order`: the user can't withdraw the coins before `lock_end_time`.
  ...booleanFields('tpsl_close_pending', 'locked_order'),
  lock_end_time: time(),
  // 0 until the app calculates them from the other fields and the current price.
  ...calculatedLaterFields('total_profit_percentage', 'grid_profit_percentage'),
  share_ratio: text(),
});

/** Directions for inverted prices. */
export const oppositeTrend = { long: 'short', short: 'long', no_trend: 'no_trend' } as const;

const oppositeDirection = { '1': '-1', '-1': '1' } as const;

/** Displayed pair and direction for records without display settings, such as those of public lists. */
export const displayedPairAndTrend = (base: string, quote: string, trend?: string) => {
  const mode = futuresModeOf(base, quote);
  const knownTrend = Object.values(GridFuturesTrend).find((value) => value === trend);
  return {
    ...displayedPairOf(base, quote, mode),
    trend: knownTrend && mode === GridFuturesMode.coin_m ? oppositeTrend[knownTrend] : trend,
  };
};

/** Name of the displayed pair, such as "BTC/USDT" for "USDT.PERP/BTC". */
export const displayedPairText = ({ base, quote }: { base: string; quote: string }): string =>
  pairText(displayedPairAndTrend(base, quote));

/**
 * Converts prices of the traded pair for display. For coin-margined grids, they are inverted, and lower and upper limits swapped.
 */
const displayPriceConverters = (mode: GridFuturesMode, decimals: Pick<ExchangeSymbol, 'precision'>) => {
  const isInverted = mode === GridFuturesMode.coin_m;
  /** Price set by the user, rounded to the nearest step to match the typed value. 0 means that none is set, and stays 0. */
  const userPrice = <Price extends string | number>(price: Price): Price | string =>
    (isInverted && parseRealPriceToDisplay(price, decimals.precision, mode)) || price;
  return {
    userPrice,
    /** Price from the market. */
    marketPrice: (price: number) => parsePriceForMode(price, decimals, mode),
    /** Lower and upper limit of a range. */
    limits: (low: number, high: number): [low: string | number, high: string | number] =>
      isInverted ? [userPrice(high), userPrice(low)] : [userPrice(low), userPrice(high)],
    /** Stops can also be ratios or amounts, which stay the same. */
    stop: (stop: number, type: ReceivedStopType) => (isPriceStop(type) ? userPrice(stop) : stop),
  };
};

/**
 * Converts a futures grid. Coin-margined grids are traded at 1 ÷ the displayed price, so the record has both: displayed values
 * end in `ForUI` or `_for_ui`, such as `low` and `lowForUI`, `stop` and `stop_for_ui`. Use the traded ones for requests, the
 * others for views.
 */
export const convertFuturesGrid = (data: Data, pair: Pair) => {
  const receivedGrid = convertFields(data);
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

  // "1": the price must rise to the condition. Where the traded price rises, an inverted one falls.
  const displayedDirection = (direction: '1' | '-1') =>
    isInverted ? oppositeDirection[direction] : direction;
  const triggersOf = (triggers: unknown) =>
    toRecordList(triggers).map((trigger) => {
      const isUp = String(trigger.condition_direction) === '1';
      return {
        ...trigger,
        condition_for_ui: displayed.userPrice(toOptionalText(trigger.condition) ?? ''),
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
    lowForUI,
    highForUI,
    initPriceForUI: displayed.marketPrice(grid.initPrice),
    conditionForUI: displayed.userPrice(grid.condition),
    conditionDirectionForUI:
      grid.conditionDirection === '1' || grid.conditionDirection === '-1'
        ? displayedDirection(grid.conditionDirection)
        : undefined,
    avgOpenPriceForUI: displayed.marketPrice(grid.avgOpenPrice),
    position_open_price_for_ui: displayed.marketPrice(grid.position_open_price),
    stop_for_ui: displayed.stop(grid.stop, grid.loss_stop_type),
    stopHighForUI: displayed.stop(grid.stopHigh, grid.loss_stop_type),
    // The take-profit of a neutral grid is a number of trades.
    trailing_for_ui:
      grid.trend === GridFuturesTrend.no_trend
        ? grid.trailing
        : displayed.stop(grid.trailing, grid.profit_stop_type),
    loss_stop_limit_price_for_ui: displayed.userPrice(grid.loss_stop_limit_price),
    loss_stop_limit_high_price_for_ui: displayed.userPrice(grid.loss_stop_limit_high_price),
    profit_stop_limit_price_for_ui: displayed.userPrice(grid.profit_stop_limit_price),
    movingTopForUI: Number(movingTop),
    movingBottomForUI: Number(movingBottom),
    trigger_pause_price_up_for_ui: pauseUp,
    trigger_pause_price_down_for_ui: pauseDown,
  };
};
export type FuturesGridOrder = ReturnType<typeof convertFuturesGrid>;

/** Without a direction, the price of a stop could be on either side of the current one, or a number of trades. */
const stopTypeWithoutTrend = (type: ReceivedStopType) => (isPriceStop(type) ? 'unknown' : type);

/** Converts the record of a single grid. Parts of hedges and the stops of other bots have no direction of their own. */
export const convertSingleGrid = (data: Data, pair: Pair): FuturesGridOrder => {
  const grid = convertFuturesGrid(data, pair);
  if (!grid.isTrendUnknown) return grid;
  return {
    ...grid,
    loss_stop_type: stopTypeWithoutTrend(grid.loss_stop_type),
    profit_stop_type: stopTypeWithoutTrend(grid.profit_stop_type),
  };
};

const optionalTime = (from: string) => ({
  from,
  read: (value: unknown) => toNumberOrZero(toTimestamp(value)),
});
const readSide = defineRecord({
  innerStatus: enumValue(OrderInnerStatus, 'status'),
  msg: text('reason_by'),
  ...calculatedLaterFields('profit', 'profitRate'),
  // Milliseconds, 0 if unknown. A side can start later and close earlier than the bot.
  timestamp: optionalTime('create_time'),
  closeTimestamp: optionalTime('close_time'),
});
const convertSide = (data: unknown, trend: 'long' | 'short', pair: Pair) => {
  if (!isRecord(data)) return undefined;
  const side = readSide(data);
  const isRunning =
    data.order_status === undefined
      ? side.innerStatus !== OrderInnerStatus.canceled
      : // Fills only matter for states of ended orders.
        isRunningState(convertState(data.order_status, false));
  return { ...convertFuturesGrid({ ...data, trend }, pair), ...side, trend, isRunning };
};
export type HedgeGridSide = NonNullable<ReturnType<typeof convertSide>>;

const convertCommonFields = defineRecord({
  ...stopTypeFields,
  parameter_hidden: flag(),
  ...numbersOrZero('loss_stop', 'loss_stop_delay', 'profit_stop', 'profit_stop_delay'),
  extra_margin: numberOrNaN(),
  ...numbersOrNaN('trx_history', 'trx_24h'),
  ...calculatedLaterFields(
    'totalProfit',
    'unRealizedProfit',
    'gridProfit',
    'totalProfitPercent',
    'gridProfitPercent',
    'unrealizedProfitPercent',
    'total_profit_percentage',
    'grid_profit_percentage',
  ),
});

/**
 * Converts a hedge: a long and a short futures grid, one of which can be missing. Common fields have the same names as in each
 * grid.
 */
export const convertHedgeGrid = (data: Data, pair: Pair) => {
  const [long, short] = [convertSide(data.long, 'long', pair), convertSide(data.short, 'short', pair)];
  // Includes closed sides, whose profit is part of the total.
  const totalCost = SafeDecimal.sum(long?.totalCost ?? 0, short?.totalCost ?? 0).toNumber();
  return { ...convertCommonFields(data), totalCost, long, short };
};
export type HedgeGridOrder = ReturnType<typeof convertHedgeGrid>;
